namespace Tarnwick.Records;

/// The layers of a unit's look between which effects are drawn.
public enum FxLayerEnum
{
    MiddleFront,
    MiddleBack,
    BottomFront,
    BottomBack,
    TopFront,
    TopBack,
}

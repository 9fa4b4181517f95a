namespace Tarnwick.Records;

/// The layers of a unit's picture between which effects are drawn.
public enum FxLayerEnum
{
    MiddleFront,
    MiddleBack,
    BottomFront,
    BottomBack,
    TopFront,
    TopBack,
}

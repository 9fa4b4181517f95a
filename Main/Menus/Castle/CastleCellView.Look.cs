using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home.Map;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Castle;

/// A floating piece of floor and what stands on it. Light tells the state: a candle where one has been, bright within view, dark farther away.
public sealed partial class CastleCellView
{
    /// A room is drawn 360 points wide; its middle lies 34 above that of the picture.
    const float middle = -0.34f;

    /// What stands in a room has its feet a little in front of the middle.
    const float feet = -0.24f;

    /// Seen from afar, in the dusk of the castle.
    static readonly Color dusk = Color.Hex("#A99FCB");
    static readonly Color duskLight = new(0, 0, 0.02f, 0.45f);

    static readonly Dictionary<CastleCellType, (string Piece, float Tall)> decorations = new()
    {
        [CastleCellType.STANDARD_BATTLE] = ("castle-battle", 148),
        [CastleCellType.ELITE_BATTLE] = ("castle-elite", 160),
        [CastleCellType.BOSS_BATTLE] = ("castle-boss", 197),
        [CastleCellType.CHEST] = ("chest-closed", 112),
        [CastleCellType.CAMP_FIRE] = ("castle-fire", 146),
        [CastleCellType.ALCHEMIC_CIRCLE] = ("castle-circle", 150),
        [CastleCellType.MERCENARY_CAMP] = ("castle-camp", 160),
        [CastleCellType.FLOOR_END_CHEST] = ("castle-chest-end", 150),
    };

    readonly SceneObject haloChildTransform = new SceneObject("Halo").At(0, -0.04f, 0.05f);
    public readonly SceneObject handPointer = new SceneObject("Hand", new PieceRenderer("castle-hand", 85)).Hidden();
    readonly Label battleTextPower = Skin.Words("", 30, wrap: false);

    /// On the front edge of the floor.
    readonly SceneObject battlePowerContent;

    /// Everything that floats.
    readonly SceneObject body = new("Body");
    readonly PieceRenderer floor = new("");
    readonly SceneObject thing = new("Things");
    readonly SceneObject candle = new SceneObject("Candle")
    {
        new SceneObject("Glow", new PieceRenderer("warm-glow", 140)).At(0, 0.8f, 0.01f),
        new SceneObject("Stick", new PieceRenderer("candle", 56)).At(0, 0.78f, 0),
    }
        .At(0, 0, 0.2f)
        .Hidden();

    string skinName = "1";

    /// A larger room has no larger letters.
    float powerSize = 0.01f;
    readonly float phase = Dice.Any.Between(0, 3);
    bool isFalling;

    /// The picture of what stands in a room of this kind; nothing where nothing does.
    public static string PieceOf(CastleCellType type) => decorations.GetValueOrDefault(type, ("", 0)).Piece;

    public static float HeightOf(CastleCellType type) => decorations.GetValueOrDefault(type, ("", 0)).Tall;

    string FloorPiece =>
        state switch
        {
            State.COMPLETED => "castle-cell-done",
            State.REGULAR => $"castle-cell-{skinName}-on",
            _ => $"castle-cell-{skinName}-off",
        };

    void UpdateView()
    {
        floor.Piece = FloorPiece;
        foreach (var old in thing.Children.ToList())
            old.Destroy();
        if (state is State.REGULAR or State.PREVIEW && decorations.TryGetValue(cellType, out var look))
        {
            var isSeen = state == State.REGULAR || neverHidden.Contains(cellType);
            thing.Add([
                new SceneObject("Shadow", new PieceRenderer("ground-shadow", look.Tall * 0.3f)).At(0, 0.1f, 0.1f),
                new SceneObject(
                    "Picture",
                    new PieceRenderer(look.Piece, look.Tall)
                    {
                        color = isSeen ? Color.White : dusk,
                        effect = isSeen ? Color.Clear : duskLight,
                    }
                ).At(0, feet + look.Tall / 200, 0),
            ]);
        }
        battlePowerContent.SetActive(state == State.REGULAR && IsBattle);
    }

    public void SetScaleBattlePowerContent(float factor) => battlePowerContent.localScale = new(powerSize /= factor);

    /// The hero has left: a candle burns where one has been.
    public void LightCandle(bool burns)
    {
        if (candle.ActiveSelf == burns)
            return;
        candle.SetActive(burns);
        if (burns)
            new Tween(this, 0.3f, 1, 0.25f, size => candle.localScale = new(size)) { ease = Ease.OutBack };
    }

    /// The light goes on, and the power pops in.
    void ComeNear()
    {
        Turn(0.3f, false);
        if (battlePowerContent.ActiveSelf)
            new Tween(this, 0.2f, 1, 0.2f, size => battlePowerContent.localScale = new(powerSize * size)) { ease = Ease.OutBack };
    }

    /// The floor turns warm from its middle.
    void ComeToRest()
    {
        if (cellType != CastleCellType.START_NODE)
            Turn(0.25f, true);
        else
            UpdateView();
    }

    /// The old floor lies below the new one until that covers it.
    void Turn(float seconds, bool fromMiddle)
    {
        var before = new SceneObject("Before", new PieceRenderer(floor.Piece)).At(0, middle, 0.31f);
        body.Add(before);
        UpdateView();
        var place = floor.owner;
        new Tween(this, 0, 1, seconds, share =>
        {
            floor.color = Color.White.WithAlpha(fromMiddle ? 1 : share);
            if (!fromMiddle)
                return;
            place.localScale = new(share);
            place.localPosition = new(0, middle * share, place.localPosition.Z);
        }) { ease = Ease.OutSine, completed = before.Destroy };
    }

    void Fall()
    {
        isFalling = true;
        battlePowerContent.SetActive(false);
        var start = body.localPosition;
        var pictures = body.GetAllBelow<PieceRenderer>();
        var side = Dice.Any.Share() < 0.5f ? -1 : 1;
        _ = new Sequence(this) { Tween.Shake(this, body, new(0.04f, 0), 20, 0.15f), new Tween(this, 0, 1, 0.6f, share =>
            {
                body.localPosition = start with { Y = start.Y - 7 * Ease.InCubic(share) };
                body.localRotation = side * 14 * Ease.OutSine(share);
                foreach (var picture in pictures)
                    picture.color = picture.color.WithAlpha(Math.Min(1, 3 * (1 - share)));
            }), () => owner.SetActive(false) };
    }

    protected override void OnFrame()
    {
        if (!isFalling)
            body.localPosition = new(0, 0.03f * MathF.Sin((float)(Clock.Now + phase) * MathF.Tau / 3), 0);
        if (handPointer.ActiveSelf)
            handPointer.localPosition = new(0.92f, 0.41f + 0.05f * MathF.Sin((float)Clock.Now * MathF.Tau / 1.2f), -0.3f);
    }

    CastleCellView() =>
        battlePowerContent = new SceneObject("Power", new Canvas { mode = CanvasMode.World, takesPresses = false })
        {
            new SceneObject(
                "Field",
                Skin.Middle(120, 44),
                new Piece("panel-glass") { raycastTarget = false },
                new Row
                {
                    padding = new(8, 18, 0, 0),
                    spacing = 4,
                    childAlignment = Anchor.MiddleCenter,
                },
                new SizeFitter { horizontalFit = FitMode.PreferredSize }
            )
            {
                Skin.Art("stats/EnemyPower", Skin.Middle(40, 40)),
                new SceneObject("Number", Skin.Middle(70, 40), battleTextPower),
            },
        }
            .At(0, -0.5f, -0.2f)
            .Scaled(0.01f)
            .Hidden();

    /// An empty room of the look that it is told by <see cref="Init"/>.
    public static SceneObject Create()
    {
        var room = new CastleCellView();
        return new(
            "Room",
            room,
            // The floor, and whoever stands on it.
            new PolygonShape
            {
                corners =
                [
                    new(-1.6f, 0),
                    new(0, -0.85f),
                    new(1.6f, 0),
                    new(0.55f, 0.55f),
                    new(0.55f, 1.25f),
                    new(-0.55f, 1.25f),
                    new(-0.55f, 0.55f),
                ],
            }
        )
        {
            room.body.With(new SceneObject("Floor", room.floor).At(0, middle, 0.3f), room.thing, room.candle, room.battlePowerContent),
            room.haloChildTransform,
            room.handPointer,
        };
    }
}

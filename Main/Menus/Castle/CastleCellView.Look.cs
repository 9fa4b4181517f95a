using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home.Map;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Castle;

/// A floating piece of floor and what stands on it: bright within view, dark farther away, with a candle in completed rooms.
public sealed partial class CastleCellView
{
    /// From the place of a room to the middle of the picture of its floor.
    const float middle = -0.34f;

    /// From the place of a room to the lower edge of what stands there.
    const float feet = -0.24f;

    /// For rooms that are visible but farther away.
    static readonly Color dusk = Color.Hex("#A99FCB");
    static readonly Color duskLight = new(0, 0, 0.02f, 0.45f);

    public readonly SceneObject haloChildTransform = new SceneObject("Halo").At(0, -0.04f, 0.05f);
    public readonly SceneObject handPointer = new SceneObject("Hand", new PieceRenderer("castle-hand", 85)).Hidden();
    readonly Label battleTextPower = Skin.Words("", 30, wrap: false);

    /// The power of the enemies, on the front edge of the floor.
    readonly SceneObject battlePowerContent;

    /// All parts that float up and down.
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

    readonly PolygonShape area = new();

    string skinName = "1";

    /// The scale of the power, which keeps its size in larger rooms.
    float powerSize = 0.01f;
    readonly float phase = Dice.Any.Between(0, 3);
    bool isFalling;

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
        if (Seen is { } look)
        {
            var isSeen = state == State.REGULAR || look.NeverHidden;
            thing.Add([
                new SceneObject("Shadow", new PieceRenderer("ground-shadow", look.Height * 0.3f)).At(0, 0.1f, 0.1f),
                new SceneObject(
                    "Picture",
                    new PieceRenderer(look.Piece, look.Height)
                    {
                        color = isSeen ? Color.White : dusk,
                        effect = isSeen ? Color.Clear : duskLight,
                    }
                ).At(0, feet + look.Height / 200, 0),
            ]);
        }
        battlePowerContent.Active = state == State.REGULAR && IsBattle;
        FitArea();
    }

    /// What stands in the room, if the player is near enough to see it.
    RoomAttribute? Seen => state is State.REGULAR or State.PREVIEW && cellType.Room is { Piece: not "" } look ? look : null;

    /// Takes presses wherever the room is seen: on the floor with its broken edge, on what stands there, and on the hand.
    void FitArea()
    {
        var top = Seen is { } look ? feet + look.Height / 100 : 0;
        var half = 0.4f * top;
        Vector2[] hand = handPointer.Active ? [new(1.35f, 0.16f), new(1.35f, 0.95f), new(0.6f, 0.95f)] : [];
        area.corners =
        [
            new(-1.65f, 0),
            new(-1.65f, -0.4f),
            new(0, -1.35f),
            new(1.65f, -0.4f),
            new(1.65f, 0),
            .. hand,
            new(half, 0.9f - half / 2),
            new(half, top),
            new(-half, top),
            new(-half, 0.9f - half / 2),
        ];
    }

    public void SetScaleBattlePowerContent(float factor) => battlePowerContent.localScale = new(powerSize /= factor);

    /// Completed rooms that the hero has left have a candle.
    public void LightCandle(bool burns)
    {
        if (candle.Active == burns)
            return;
        candle.Active = burns;
        if (burns)
            new Tween(this, 0.3f, 1, 0.25f, size => candle.localScale = new(size)) { ease = Ease.OutBack };
    }

    /// The room comes into view: it becomes bright, and the power of its enemies appears.
    void ComeNear()
    {
        Turn(0.3f, false);
        if (battlePowerContent.Active)
            new Tween(this, 0.2f, 1, 0.2f, size => battlePowerContent.localScale = new(powerSize * size)) { ease = Ease.OutBack };
    }

    /// Shows the floor of a completed room, growing from the middle.
    void ComeToRest()
    {
        if (cellType != CastleCellType.START_NODE)
            Turn(0.25f, true);
        else
            UpdateView();
    }

    /// Draws the new floor over the old one, which is removed at the end.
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
        battlePowerContent.Active = false;
        var start = body.localPosition;
        var pictures = body.GetAllBelow<PieceRenderer>();
        var side = Dice.Any.Share() < 0.5f ? -1 : 1;
        _ = new Sequence(this) { Tween.Shake(this, body, new(0.04f, 0), 20, 0.15f), new Tween(this, 0, 1, 0.6f, share =>
            {
                body.localPosition = start with { Y = start.Y - 7 * Ease.InCubic(share) };
                body.localRotation = side * 14 * Ease.OutSine(share);
                foreach (var picture in pictures)
                    picture.color = picture.color.WithAlpha(Math.Min(1, 3 * (1 - share)));
            }), () => owner.Active = false };
    }

    protected override void OnFrame()
    {
        if (!isFalling)
            body.localPosition = new(0, 0.03f * MathF.Sin((float)(Clock.Now + phase) * MathF.Tau / 3), 0);
        if (handPointer.Active)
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

    /// Its look depends on <see cref="Init"/>.
    public static SceneObject Create()
    {
        var room = new CastleCellView();
        return new("Room", room, room.area)
        {
            room.body.With(new SceneObject("Floor", room.floor).At(0, middle, 0.3f), room.thing, room.candle, room.battlePowerContent),
            room.haloChildTransform,
            room.handPointer,
        };
    }
}

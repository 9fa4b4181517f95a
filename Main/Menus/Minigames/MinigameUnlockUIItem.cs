/*
 * Draws one little game as a pressable card with picture, title, state and gem reward. The
 * constructor builds the whole card from the status it is given and attaches this component to it
 * last; nothing is redrawn later, so a changed status needs a new item. The picture arrives on its
 * own time and reports through IsMinigameImageLoaded.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Minigames;

/// An unlocked game in the list. A press starts it.
public sealed class MinigameUnlockUIItem : Component
{
    readonly MinigameData minigame;
    readonly LoadedImage picture = LoadedImage.CreateLarge(RectTransform.Fill());

    public MinigameUnlockUIItem(MinigameData minigame, MinigameStatuses status)
    {
        this.minigame = minigame;
        // COMPLETED swaps the text and its colour, drops the gems and adds the done sticker. NEW
        // keeps the gems and adds the new sticker; other states show the gems alone.
        var isCompleted = status == MinigameStatuses.COMPLETED;
        var content = GameDataManager.Current!;
        new SceneObject(
            "Game",
            Skin.Middle(504, 424),
            new Piece("panel-paper"),
            new Button(LaunchMinigame),
            new GenericButtonSFX(GenericButtonSfxEnum.Open)
        )
        {
            Skin.Framed(Skin.At(15, 15, 474, 270), picture.owner),
            Skin.Text(
                Skin.Print(TextProvider.GetText(minigame.minigameTitle), 36, wrap: false, smallest: 22, align: HorizontalAlignment.Left),
                Skin.At(28, 294, 450, 48)
            ),
            Skin.Text(
                Skin.Sentence(
                    TextProvider.GetText(isCompleted ? content.textLocalizeCompletedMinigame : content.textLocalizeUnlockMinigame),
                    30,
                    isCompleted ? Skin.Gain : null,
                    smallest: 20,
                    align: HorizontalAlignment.Left
                ),
                Skin.At(28, 344, 320, 48)
            ),
            isCompleted ? null : Gems(),
            status == MinigameStatuses.NEW ? Sticker("sticker-new", "BADGE_NEW") : null,
            isCompleted ? Sticker("sticker-done", "MISSION_COMPLETED") : null,
        }.Add(this);
        // The callback ignores its argument, so the flag tells that loading has come to an end,
        // not what came of it.
        picture.LoadIcon(minigame.minigameImageRepresentation, _ => IsMinigameImageLoaded = true);
    }

    /// Also true when there is no picture.
    public bool IsMinigameImageLoaded { get; private set; }

    SceneObject Gems() =>
        new("Gems", Skin.At(362, 340, 134, 56))
        {
            Skin.Art("currencies/HARD", Skin.At(0, 3, 50, 50)),
            Skin.Text(Skin.Print($"{GemsOf(minigame)}", 36, wrap: false, align: HorizontalAlignment.Left), Skin.At(56, 0, 78, 56)),
        };

    /// <summary>
    /// Only simple loot in the HARD currency counts, and the last match wins instead of a sum:
    /// entries of 5 and 10 show 10. Without a match the card shows 0.
    /// </summary>
    static int GemsOf(MinigameData minigame) =>
        minigame
            .loots.Select(l => l.GetLootData())
            .OfType<SimpleLootData>()
            .LastOrDefault(l => l.itemData is CurrencyItemData { currencyType: CurrencyEnum.HARD })
            ?.quantity
        ?? 0;

    /// <summary>
    /// The true asks for the victory screen at the end of the game.
    /// </summary>
    void LaunchMinigame() => SceneFieldManager.instance.StartMinigame(minigame, true);

    /// <summary>
    /// The sticker lies over the card's button, so its piece takes no presses. The label starts
    /// empty and gets its text by the key.
    /// </summary>
    static SceneObject Sticker(string look, string key) =>
        new("Sticker", Skin.At(-10, 34, 172, 64), new Piece(look) { raycastTarget = false })
        {
            Skin.Text(Skin.Words("", 32, wrap: false, smallest: 18), RectTransform.Fill(20, 34, 4, 8), key),
        };
}

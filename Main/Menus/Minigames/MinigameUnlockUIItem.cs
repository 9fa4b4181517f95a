using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Minigames;

/// A game that can be played. A press on its picture begins it.
public sealed class MinigameUnlockUIItem : Component
{
    public required Label minigameTitle;
    public required Label minigameStatus;
    public required Label minigameRewardNumber;
    public required LoadedImage minigameImage;
    public required SceneObject newSticker;
    public required SceneObject completedSticker;
    public required SceneObject minigameGroupReward;

    MinigameData? minigameData;

    /// Also when there is no picture: nobody waits for what does not come.
    public bool IsMinigameImageLoaded { get; private set; }

    public void Init(MinigameData minigame, MinigameStatuses status)
    {
        minigameData = minigame;
        minigameTitle.text = TextProvider.GetText(minigame.minigameTitle);
        minigameImage.LoadIcon(minigame.minigameImageRepresentation, _ => IsMinigameImageLoaded = true);
        var (isCompleted, content) = (status == MinigameStatuses.COMPLETED, GameDataManager.Current!);
        minigameStatus.text = TextProvider.GetText(
            isCompleted ? content.textLocalizeCompletedMinigame : content.textLocalizeUnlockMinigame
        );
        if (isCompleted)
            minigameStatus.color = Skin.Gain;
        minigameGroupReward.SetActive(!isCompleted);
        // With a sign, or it might be a price.
        minigameRewardNumber.text = $"+{GemsOf(minigame)}";
        newSticker.SetActive(status == MinigameStatuses.NEW);
        completedSticker.SetActive(isCompleted);
    }

    static int GemsOf(MinigameData minigame) =>
        minigame
            .loots.Select(l => l.GetLootData())
            .OfType<SimpleLootData>()
            .LastOrDefault(l => l.itemData is CurrencyItemData { currencyType: CurrencyEnum.HARD })
            ?.quantity
        ?? 0;

    void LaunchMinigame() => SceneFieldManager.instance!.StartMinigame(minigameData!, true);

    public static SceneObject Create(out MinigameUnlockUIItem item)
    {
        Label title = Skin.Print("", 36, wrap: false, smallest: 22, align: HorizontalAlignment.Left),
            status = Skin.Sentence("", 30, smallest: 20, align: HorizontalAlignment.Left),
            gems = Skin.Print("", 36, wrap: false, align: HorizontalAlignment.Left);
        var picture = LoadedImage.Create(RectTransform.Fill(), out var image);
        var reward = new SceneObject("Gems", Skin.At(362, 340, 134, 56))
        {
            Skin.Art("currencies/HARD", Skin.At(0, 3, 50, 50)),
            Skin.Text(gems, Skin.At(56, 0, 78, 56)),
        };
        SceneObject brandNew = Sticker("sticker-new", "BADGE_NEW"),
            done = Sticker("sticker-done", "MISSION_COMPLETED");
        item = new()
        {
            minigameTitle = title,
            minigameStatus = status,
            minigameImage = image,
            minigameRewardNumber = gems,
            minigameGroupReward = reward,
            newSticker = brandNew,
            completedSticker = done,
        };
        return new(
            "Game",
            Skin.Middle(504, 424),
            item,
            new Piece("panel-paper"),
            new Button(item.LaunchMinigame),
            new GenericButtonSFX(GenericButtonSfxEnum.Open)
        )
        {
            Skin.Framed(Skin.At(15, 15, 474, 270), picture),
            Skin.Text(title, Skin.At(28, 294, 450, 48)),
            Skin.Text(status, Skin.At(28, 344, 320, 48)),
            reward,
            brandNew,
            done,
        };
    }

    static SceneObject Sticker(string look, string key) =>
        new("Sticker", Skin.At(-10, 34, 172, 64), new Piece(look) { raycastTarget = false })
        {
            Skin.Text(Skin.Words("", 32, wrap: false, smallest: 18), RectTransform.Fill(20, 34, 4, 8), key),
        };
}

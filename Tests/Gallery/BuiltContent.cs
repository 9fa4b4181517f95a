using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Gallery;

/// The published content of the game (see Content/Builder), with its records and texts, for exhibits that show real things.
static class BuiltContent
{
    /// A player who owns a little of everything.
    sealed class TestPlayer : PlayerFacts
    {
        public override long GetCurrency(CurrencyEnum currency) => 1000;

        public override long GetQuantityOfItem(ItemType type, int itemId) => 3;
    }

    public static GameDataManager Use(string language = "en")
    {
        PlayerFacts.Current = new TestPlayer();
        if (GameDataManager.Current == null)
            Open();
        TextProvider.CatalogueLoca = () => GameDataManager.Current?.loca;
        TextProvider.SavedLanguage = () => language;
        Published.AddManagers();
        return GameDataManager.Current!;
    }

    static void Open()
    {
        Published.Read();
        // Exhibits do not wait for pictures that load later.
        var shows = Assets.Catalogue!.Assets.Keys.Where(k => k.StartsWith("shows/") && k.EndsWith(".atlas"));
        foreach (var atlas in (string[])["start.atlas", "screens.atlas", "backdrops.atlas", "icons.atlas", "other-icons.atlas", .. shows])
        {
            var pictures = Assets.Load<AtlasData>(atlas);
            Published.WaitFor(pictures);
            Main.UI.Pieces.Add(pictures.Result!);
        }
    }
}

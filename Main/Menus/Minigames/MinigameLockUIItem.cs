/*
 * Builds the tile of a locked game from a lock picture, the game's title and a sentence that names
 * the hero, battle or item needed to open it.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Minigames;

/// A locked game, with what unlocks it.
public static class MinigameLockUIItem
{
    public static SceneObject Create(MinigameData minigame)
    {
        // A locked game must have an unlock condition, because its target and its text are both
        // read below.
        var condition = minigame.minigameUnlockCondition!;
        // The name is inserted into the unlock text. A target of another type, or none, inserts an
        // empty string.
        var wanted = condition.GetRegistryDataObject() switch
        {
            UnitData hero => hero.GetNameLoca(),
            BattleData battle => battle.GetNameLoca(),
            ItemData item => TextProvider.GetText(item.nameLoca),
            _ => "",
        };
        return new("Closed", Skin.Middle(504, 424), new Piece("panel-dusk") { raycastTarget = false })
        {
            Skin.Art("sign-lock", Skin.Middle(110, 110, 0, -70)),
            Skin.Text(Skin.Words(TextProvider.GetText(minigame.minigameTitle), 38, smallest: 24), Skin.Middle(450, 60, 0, 40)),
            Skin.Text(
                Skin.Words(TextProvider.GetText(condition.unlockText, wanted), 30, Color.Hex("#D5CEE6"), smallest: 20),
                Skin.Middle(450, 80, 0, 104)
            ),
        };
    }
}

/*
 * Shows a battle that rewards the item and leads the player to it. The mode picks the button: a
 * story battle goes to the home screen through GoToStory, while a mirror gets a battle button
 * whose press ends in Fight and opens the team editor. Both routes first hand the path of the find
 * menu to the navigation, so that the player can return to it.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home.Map;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Find;

/// A battle that rewards the item: one that was not won yet, or a mirror, which can be won every day.
public sealed class BattleShortcut(FindShortcutMenu menu, BattleData battle) : ShortcutPanel(menu)
{
    static readonly NavigationLayerData home = new(SceneType.MENU, ScreenType.HOME);

    public override ShortcutEnum Kind => ShortcutEnum.Battle;
    protected override string Title => TextProvider.GetText("GAMEMODE_" + battle.mode);
    protected override string Name =>
        battle.mode == BattleModeEnum.NORMAL ? TextProvider.GetText("FIND_SHARD_STORY_STAGE") : battle.GetNameLoca();
    /// <summary>
    /// A region without a banner falls back to the picture of the mode.
    /// </summary>
    protected override AssetReference Picture { get; } = BannerOf(battle) ?? new("modes/" + battle.mode);

    protected override IEnumerable<SceneObject> Parts()
    {
        // The sought item is drawn in other modes too, but they get no button.
        yield return Sought();
        if (battle.mode == BattleModeEnum.NORMAL)
            yield return GoButton(GoToStory);
        else if (battle.mode == BattleModeEnum.MIRROR)
        {
            yield return BattleButton.Create(ButtonPlace, out var fight);
            (fight.cost.label!.size, fight.begin, fight.isInSearch) = (38, Fight, true);
            var left = fight.remainingText;
            left.size = 26;
            left.color = Skin.Brown;
            left.outline = 0;
            left.horizontal = HorizontalAlignment.Left;
            left.owner.rect!.anchoredPosition = new(-540, -38);
            fight.SelectBattle(battle);
        }
    }

    /// Lets the player come back here from the home screen.
    void GoToStory()
    {
        Navigation.ReplacerNavigationScreen = [.. Menu.Data.path];
        Navigation.AddNavigationReplacer(home);
        Navigation.ForceBackScene(home, false);
    }

    /// The player comes back here after the battle.
    void Fight(BattleData chosen)
    {
        // Old replacers go first, then home and the path of this menu are added in that order: a
        // path of A and B gives home, A, B. The editor opens last, when the way back is complete.
        Navigation.ClearNavigationReplacer();
        foreach (var place in Menu.Data.path.Prepend(home))
            Navigation.AddNavigationReplacer(place);
        BaseMapUi.OpenEditTeam(chosen);
    }
}

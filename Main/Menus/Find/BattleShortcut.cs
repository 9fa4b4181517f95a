using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home.Map;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Find;

/// A battle of the story or a leaf of the beanstalk that was not won yet, or a mirror, which pays every day.
public sealed class BattleShortcut(FindShortcutMenu menu, BattleData battle) : ShortcutPanel(menu)
{
    static readonly NavigationLayerData home = new(SceneType.MENU, ScreenType.HOME);

    public override ShortcutEnum Kind => ShortcutEnum.Battle;
    protected override string Title => TextProvider.GetText("GAMEMODE_" + battle.mode);
    protected override string Name =>
        battle.mode == BattleModeEnum.NORMAL ? TextProvider.GetText("FIND_SHARD_STORY_STAGE") : battle.GetNameLoca();
    protected override AssetReference Picture { get; } = new("modes/" + battle.mode);

    protected override IEnumerable<SceneObject> Parts()
    {
        if (battle.mode == BattleModeEnum.NORMAL)
            yield return GoButton(GoToStory);
        else if (battle.mode == BattleModeEnum.MAGIC_BEAN)
            yield return GoButton(() => MenuLoader.BasicMenuOpen(ScreenType.MAGIC_BEAN));
        else if (battle.mode == BattleModeEnum.MIRROR)
        {
            yield return BattleButton.Create(ButtonPlace, out var fight);
            (fight.cost.label!.size, fight.begin) = (38, Fight);
            var left = fight.remainingText;
            left.size = 26;
            left.color = Skin.Brown;
            left.outline = 0;
            left.horizontal = HorizontalAlignment.Left;
            left.owner.rect!.anchoredPosition = new(-540, -38);
            fight.SelectBattle(battle);
        }
    }

    /// Home knows the way back then.
    void GoToStory()
    {
        var scenes = SceneFieldManager.instance!;
        scenes.ReplacerNavigationScreen = [.. Menu.Data.path];
        scenes.AddNavigationReplacer(home);
        scenes.ForceBackScene(home, false);
    }

    /// After the battle the player stands here again.
    void Fight(BattleData chosen)
    {
        var scenes = SceneFieldManager.instance!;
        scenes.ClearNavigationReplacer();
        foreach (var place in Menu.Data.path.Prepend(home))
            scenes.AddNavigationReplacer(place);
        BaseMapUi.OpenEditTeam(chosen);
    }
}

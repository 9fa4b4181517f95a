/*
 * Offers an upgrade of the whole team, asks for consent and carries it out. SetAutoUpgradeButton
 * decides whether the button shows. A press builds a TeamUpgrade plan, and the same plan goes
 * through the popup into AutoUpgrade, so the player pays for what the list said. When the server
 * answers, the player's data are updated first, then this screen, if it still lives. The flag
 * networkCall keeps a second request from starting in between.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Units;

/// Upgrades all heroes of the team at once, as far as the player can pay.
public sealed partial class EditTeam
{
    const float scaleStarup = 0.75f;
    const float scaleLevelup = 0.75f;

    const float fightHeightBelow = 172;

    /// <summary>
    /// True from sending until the answer. A plan made in between would count on items that the
    /// first request is about to spend.
    /// </summary>
    bool networkCall;
    Tween? buttonTween;

    /// Height of "Fight" without the upgrade button.
    float FightHeight => hasMany ? 176 : 240;

    void SetAutoUpgradeButton()
    {
        // Looks at each hero alone, without building a plan, because this runs after every change
        // of the team.
        var isWanted = UserInfo.Get().Guidance.AreFirstStepsDone && teamViewer.GetTeamUnitConfigs().Any(TeamUpgrade.IsPossible);
        if (isWanted == autoUpgradeButton.Active)
            return;
        autoUpgradeButton.Active = isWanted;
        var (fight, goal) = (fightButton.owner.rect!, isWanted ? fightHeightBelow : FightHeight);
        // Two tweens would both write the height. The new one starts from the present height, so a
        // turn halfway does not jump.
        buttonTween?.Kill();
        buttonTween = new(this, fight.sizeDelta.Y, goal, 0.2f, height => fight.sizeDelta = fight.sizeDelta with { Y = height });
    }

    /// Asks with a list of the upgrades and their price.
    public void OnAutoUpgradeButton()
    {
        // Plans on copies, so closing the popup leaves the heroes as they were.
        var plan = new TeamUpgrade(teamViewer.GetTeamUnitConfigs());
        if (networkCall || !plan.Units.Any())
            return;
        Navigation.OpenPopup(
            new ConfirmPopupData(
                TextProvider.GetText("EDIT_TEAM_UPGRADE_TITLE"),
                string.Join("\n", plan.Units.Select(Tell)),
                () => AutoUpgrade(plan),
                plan.Costs,
                confirmKey: "EDIT_TEAM_UPGRADE",
                underHeader: true
            )
        );

        static string Tell(TeamUpgrade.UppedUnit unit)
        {
            // Units holds only heroes with a gain, so at least one text is added. From level 10 to
            // 13, `level` is 3 and the text gets "10" and "13".
            List<string> gains = [];
            if (unit.level > 0)
                gains.Add(TextProvider.GetText("EDIT_TEAM_UPGRADE_LEVEL", unit.baseLevel.ToString(), unit.grown.level.ToString()));
            if (unit.starLevel > 0)
                gains.Add(TextProvider.GetText("EDIT_TEAM_UPGRADE_STARS", unit.baseStarLevel.ToString(), unit.grown.star.ToString()));
            return TextProvider.GetText("EDIT_TEAM_UPGRADE_HERO", unit.hero.unitData!.GetNameLoca(), string.Join(", ", gains));
        }
    }

    void AutoUpgrade(TeamUpgrade plan)
    {
        networkCall = true;
        // Sends the values to reach, not the gains: a hero going from level 10 to 13 sends 13.
        var request = new UpgradeMultipleUnitsRequest([
            .. plan.Units.Select(u => new UpgradeMultipleUnitsRequest.AccountUnitLite
            {
                id = u.hero.unitData!.internalId,
                starLevel = u.grown.star,
                level = u.grown.level,
            }),
        ]);
        Calls.UpgradeMultipleUnits.Send(request, result =>
        {
            // Comes before the check for success, so a failed request also frees the button.
            networkCall = false;
            if (!result.Succeeded(out UpgradeMultipleUnitsResponse? answer))
            {
                result.Tell("STORY_EDIT_TEAM_AUTO_UPGRADE_ERROR");
                return;
            }
            var player = UserInfo.Get();
            player.TakeLoots(answer, new MultipleUnitTransactionData("Auto_Upgrade_Transaction"));
            foreach (var unit in answer.units)
            {
                player.UnitManager.UpdateUnit(unit);
                NotificationManager.Post(new UnitConfigUpdateNotification(Notification.Type.UNIT_CONFIG_UPDATE, unit.id), true);
            }
            player.MissionsStatusManager.SetSaveDependentDirty();
            UserGeneratedContentHelper.SetDirty(UGCDataDirty.UnitList);
            // The player's data above must change even when the screen has been left. Only the
            // display below needs it.
            if (!this.IsAlive())
                return;
            // Others may have gained a level, too, in the temple.
            foreach (var hero in allUnits)
                hero.TakeGrowthOf(Heroes.GetUnitConfig(hero.unitData!)!);
            foreach (var unit in plan.Units)
                Celebrate(unit);
            // One sound for the whole team. A single new star is enough for "rank-up".
            SoundManager.instance.PlayMenuSound(
                plan.Units.Any(u => u.starLevel > 0) ? BattleSounds.Of("rank-up") : BattleSounds.First("level-step")
            );
            ShowTeam();
            // Builds the cards anew with the grown values. allUnits is not sorted again, so the
            // cards keep their order.
            Display(false, true);
        });
    }

    /// Shows a star or the light of a new level.
    void Celebrate(TeamUpgrade.UppedUnit unit)
    {
        if (teamViewer.GetUnitViewer(unit.hero) is not { } place)
            return;
        // A hero with both gains shows only the star.
        if (unit.starLevel > 0)
        {
            var star = UnitDetailUIStarUp.Create(out var effect);
            place.owner.Add(new SceneObject("New star", Skin.Middle(0, 0, 0, 120)) { localScale = new(scaleStarup) }.With(star));
            effect.Init(unit.grown.star, unit.starLevel);
            return;
        }
        var light = LoadedSkeleton.Create("things/level-up", RectTransform.At(Anchor.LowerCenter, 0, 60, 0, 0), out var skeleton);
        light.localScale = new(scaleLevelup);
        place.owner.Add(light);
        // The light removes itself after "end", otherwise it would stay a child of the place.
        skeleton.Play("start", false, () => skeleton.Play("end", false, light.Destroy));
    }
}

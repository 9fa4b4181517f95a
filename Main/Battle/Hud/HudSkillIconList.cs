/*
 * Keeps a row of effect icons in step with the effects on a unit. Events of the unit and its
 * player either change the list directly or ask for a rebuild, which OnFrame carries out once
 * however many requests came in. OnFrame then redraws from the first page if something changed, or
 * otherwise turns the pages when there are more effects than places.
 */
using BattleLib;
using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// The icons of a unit's lasting effects, the shortest first. If there are too many, they are shown in pages.
public sealed class HudSkillIconList(Unit unit) : Component
{
    /// How many icons are shown at once.
    const int nbIcons = 5;
    const float size = 30;
    const float spacing = 2;

    readonly List<HudSkillIcon> icons = [];

    /// Seconds for each page.
    const float rotationTimer = 2;

    List<HudSkillIconConfig> skillIcons = [];
    int firstToShow;
    float currentTimer;
    bool shouldCheckListRefresh = true;
    /// <summary>
    /// Asks OnFrame to sort and redraw. Whoever changes the list or a duration has to set it.
    /// </summary>
    bool listUpdated = true;

    protected override void OnCreate()
    {
        for (var i = 0; i < nbIcons; i++)
        {
            var made = new HudSkillIcon(size);
            var icon = made.Build();
            icon.Active = false;
            icon.rect!.anchorMin = icon.rect.anchorMax = new(0, 0.5f);
            // The centres lie 32 apart, starting at half an icon: 15, 47, 79 and so on.
            icon.rect.anchoredPosition = new(size / 2 + i * (size + spacing), 0);
            icons.Add(made);
            owner.Add(icon);
        }
        // Kept in a local, so that the handlers are later removed from the same player they were
        // added to.
        var side = unit.BattleLibUnit.player;
        unit.OnUnitTurnStartEvent += Refresh;
        unit.OnUnitTurnEndEvent += Refresh;
        unit.OnSkillEffectReceivedEvent += OnReceived;
        unit.OnSkillEffectEndEvent += OnEnded;
        unit.OnUnitDeathEvent += Refresh;
        unit.OnUnitResurrectEvent += Refresh;
        side.OnTurnStartEvent += Refresh;
        side.OnTurnEndEvent += Refresh;
        WhenDestroyed(() =>
        {
            unit.OnUnitTurnStartEvent -= Refresh;
            unit.OnUnitTurnEndEvent -= Refresh;
            unit.OnSkillEffectReceivedEvent -= OnReceived;
            unit.OnSkillEffectEndEvent -= OnEnded;
            unit.OnUnitDeathEvent -= Refresh;
            unit.OnUnitResurrectEvent -= Refresh;
            side.OnTurnStartEvent -= Refresh;
            side.OnTurnEndEvent -= Refresh;
        });
    }

    public void Refresh() => shouldCheckListRefresh = true;

    void Refresh(Unit _) => Refresh();

    void Refresh(BattleLib.Player _) => Refresh();

    void OnReceived(Unit bearer, SkillEffect? effect)
    {
        // An instant effect is not added from the event. The rebuild looks at what is really
        // attached to the unit.
        if (effect == null || effect.skillEffectData?.category == SkillEffectCategory.Instant)
            Refresh();
        else
            AddOrUpdateSkill(effect, skillIcons);
    }

    void OnEnded(Unit bearer, SkillEffect? effect)
    {
        if (effect == null)
            Refresh();
        else if (skillIcons.RemoveAll(c => c.skillEffect == effect) > 0)
            listUpdated = true;
    }

    /// <summary>
    /// Puts an effect into the given list, which is either the shown list itself or the new one of
    /// a rebuild. Known effects are looked up in the shown list in both cases, so their config is
    /// reused.
    /// </summary>
    public void AddOrUpdateSkill(SkillEffect effect, List<HudSkillIconConfig> into)
    {
        var known = skillIcons.Find(c => c.skillEffect == effect);
        if (known != null)
        {
            listUpdated |= known.UpdateValues();
            // If the target is the shown list, the effect is already in it and would appear twice.
            if (into != skillIcons)
                into.Add(known);
            return;
        }
        var config = new HudSkillIconConfig(effect);
        if (config.IconRef == null)
            return;
        into.Add(config);
        listUpdated = true;
    }

    public void RefreshSkillIconList()
    {
        shouldCheckListRefresh = false;
        var current = new List<HudSkillIconConfig>();
        foreach (var effect in unit.BattleLibUnit.attachedSkillEffects)
            AddOrUpdateSkill(effect, current);
        // New effects and changed turns have set the flag in the loop. Comparing the counts also
        // catches effects that have only vanished.
        listUpdated |= current.Count != skillIcons.Count;
        skillIcons = current;
    }

    protected override void OnFrame()
    {
        // For a dead unit the requests stay pending, and they are handled once it lives again.
        if (!unit.IsAlive())
            return;
        if (shouldCheckListRefresh)
            RefreshSkillIconList();
        if (listUpdated)
        {
            listUpdated = false;
            firstToShow = 0;
            currentTimer = 0;
            UpdateVisibleSkillIcons();
        }
        else if (skillIcons.Count > icons.Count)
        {
            currentTimer += Clock.Step;
            if (currentTimer < rotationTimer)
                return;
            // Keeps the time beyond the two seconds, so that the pages do not drift at uneven
            // frame rates.
            currentTimer -= rotationTimer;
            // With 12 effects the pages start at 0, 5 and 10, then at 0 again.
            firstToShow = firstToShow + icons.Count < skillIcons.Count ? firstToShow + icons.Count : 0;
            UpdateVisibleSkillIcons();
        }
    }

    public void UpdateVisibleSkillIcons()
    {
        skillIcons = [.. skillIcons.OrderBy(c => c.duration)];
        // Places past the end of the list get null and hide. With 12 effects, the page from 10
        // fills two places and empties three.
        foreach (var (i, icon) in icons.Index())
            icon.SetSkillIconConfig(skillIcons.ElementAtOrDefault(firstToShow + i));
    }
}

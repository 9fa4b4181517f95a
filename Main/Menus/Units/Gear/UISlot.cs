/*
 * Shows one gear slot of a hero as a button whose look and press depend on a SlotState. Create
 * builds the slot and its scene objects once; Init can then run repeatedly, choosing the state
 * with GetSlotState, keeping the press action and switching the look through Dress. GetSlotState
 * is static and reads no slot object, so it can also answer for gear that has no button.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Units;

/// A gear slot of a hero: whether something is equipped, can be equipped or can be crafted.
public sealed class UISlot : MultiStateButton
{
    public enum SlotState
    {
        HIDDEN,
        EMPTY,
        LOCKED,
        EQUIPPED,
        AVAILABLE,
        GO,
        CRAFT_AVAILABLE,
        CANT_CRAFT,
    }

    /// Pieces that are not worn yet.
    static readonly Color pale = Color.White.WithAlpha(0.45f);

    /// By `SlotState`.
    readonly ButtonState[] states;
    readonly LoadedImage image;
    readonly UIRarity rarity = new() { frame = new("cell-empty") };

    /// For pieces that the hero cannot wear yet: what kind of thing it is, with a padlock.
    readonly SceneObject outline;
    readonly SceneObject mark = Skin.Art("badge", RectTransform.At(Anchor.UpperRight, 8, 8, 36, 36));

    Action? open;
    bool isGrown;

    UISlot(SlotType type, float size)
    {
        image = LoadedImage.Create(RectTransform.At(0, size * 0.03f, size * 0.7f, size * 0.7f));
        outline = Skin.Art("gearSlots/" + type, Skin.Middle(size * 0.54f, size * 0.54f))
            .With(Skin.Art("sign-lock", Skin.Middle(size * 0.36f, size * 0.36f, size * 0.18f, size * 0.16f)));
        outline.Need<Piece>().color = Color.Hex("#C79F6C");
        // One entry for each SlotState in order of value, so that (int)state finds its own: HIDDEN
        // is 0 and CANT_CRAFT is 7. The enum must go on counting from zero without gaps.
        states =
        [
            .. Enum.GetValues<SlotState>()
                .Select(s => new ButtonState
                {
                    changes = () => Dress(s),
                    onClick = OnClick,
                    sound = Core.GenericButtonSfxEnum.Open,
                }),
        ];
    }

    public void Init(GearSetData.SlotConfig? slot, bool equipped, int level, Action<GearSetData.SlotConfig, SlotState> openAction)
    {
        open = null;
        if (slot?.gear is not { } gear)
        {
            ChangeState(states[(int)SlotState.HIDDEN]);
            return;
        }
        var state = GetSlotState(slot, equipped, level, false);
        open = () => openAction(slot, state);
        // Set before ChangeState, because Dress reads it for the mark.
        isGrown = level >= slot.requiredLvl;
        ChangeState(states[(int)state]);
        // A LOCKED slot shows the outline in place of the image, so its icon is not loaded.
        if (state != SlotState.LOCKED)
            image.LoadIcon(gear.iconRef);
        rarity.Set(gear.Rarity);
    }

    /// Only once for each <see cref="Init"/>, so that a double tap opens one screen.
    public void OnClick()
    {
        // Emptied before the call, so that a press during the action finds null. A hidden slot has
        // no action either and does nothing.
        var call = open;
        open = null;
        call?.Invoke();
    }

    /// With <paramref name="goPrio"/> the state is GO even while some are held, as for ingredients.
    public static SlotState GetSlotState(GearSetData.SlotConfig slot, bool equipped, int level, bool goPrio)
    {
        // The caller must have checked that the slot has gear, as Init does.
        var gear = slot.gear!;
        var canBeFound = gear.shortcuts.Count > 0 || gear.battleShortcutIds.Count > 0;
        if (equipped)
            return SlotState.EQUIPPED;
        if (gear.GetQuantity() > 0)
            return goPrio && canBeFound ? SlotState.GO
                : level < slot.requiredLvl ? SlotState.LOCKED
                : SlotState.AVAILABLE;
        // A recipe is judged without the level: at level 10 with requiredLvl 12 and none held, a
        // piece that can be crafted gives CRAFT_AVAILABLE, while one that is held gives LOCKED
        // when goPrio is false.
        if (!gear.recipe.IsEmpty)
            return gear.recipe.CanCraft(PlayerFacts.Current) ? SlotState.CRAFT_AVAILABLE : SlotState.CANT_CRAFT;
        return canBeFound ? SlotState.GO
            : level < slot.requiredLvl ? SlotState.LOCKED
            : SlotState.EMPTY;
    }

    void Dress(SlotState state)
    {
        owner.Active = state != SlotState.HIDDEN;
        image.owner.Active = state != SlotState.LOCKED;
        image.originalColor = state == SlotState.EQUIPPED ? Color.White : pale;
        if (image.IsLoaded)
            image.icon!.color = image.originalColor.Value;
        outline.Active = state == SlotState.LOCKED;
        // CRAFT_AVAILABLE can occur below the required level, so isGrown holds the mark back
        // there.
        mark.Active = isGrown && state is SlotState.AVAILABLE or SlotState.CRAFT_AVAILABLE;
    }

    public static UISlot Create(SlotType type, float size)
    {
        var slot = new UISlot(type, size);
        return new SceneObject("Slot " + type, Skin.Middle(size, size), slot.rarity.frame, slot.rarity, slot.button)
        {
            slot.outline,
            slot.image.owner,
            slot.mark.With(
                new SceneObject("Mark", RectTransform.Fill(0, 0, 0, 3), new Label("!", 22) { horizontal = HorizontalAlignment.Center })
            ),
        }.Add(slot);
    }
}

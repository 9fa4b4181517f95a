/*
 * Builds and animates the cell of a single day in a calendar. ShowDays calls Create for each day
 * and adds the result to the grid or to the featured place. The cell pops up when it starts, and
 * for today's cell Collect then lets the seal fall.
 */
using System.Numerics;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Home;

public sealed class DailyLoginReward(WaxSeal seal) : Component
{
    /// <summary>
    /// Unscaled, so the cell also grows while game time is slowed or stopped.
    /// </summary>
    protected override void OnStart() =>
        new Tween(this, 0.8f, 1, 0.22f, s => owner.localScale = new(s)) { ease = Ease.OutBack, unscaled = true };

    public void Collect() => seal.Fall();

    /// Tall cells also show the name of the present.
    public static SceneObject Create(DailyLoginData.DailyLoginDayData day, int index, Vector2 size, bool isCollected, bool isToday)
    {
        // The featured place with 484 is tall, a cell in two rows with 236 is not.
        var isTall = size.Y > 300;
        // Small and in the corner, so that the present stays readable.
        var (sealSize, corner) = isTall ? (100, 50) : (64, 22);
        var seal = WaxSeal.Create(Skin.Middle(sealSize, sealSize, size.X / 2 - corner, corner - size.Y / 2), out var falling);
        // Only days taken earlier start with a visible seal. Today's is left to Collect.
        seal.Active = isCollected;
        // The title shows the day's own id, or the index plus 1 when the id is not above 0.
        var made = new SceneObject(
            "Day",
            Skin.Middle(size.X, size.Y),
            new Piece(isToday ? "day-today" : "panel-paper"),
            new DailyLoginReward(falling)
        )
        {
            day.loots is [{ featured: true }, ..] ? Skin.Art("rays", Skin.Middle(size.X - 20, size.X - 20)) : null,
            Skin.Text(
                Skin.Print(TextProvider.GetText("DAILY_LOGIN_DAY_TITLE", (day.id > 0 ? day.id : index + 1).ToString()), isTall ? 44 : 32),
                Skin.At(0, isTall ? 24 : 14, size.X, 50)
            ),
        };
        // Only the first loot is pictured, and only if it is a simple one with an item. Otherwise
        // the cell keeps just its title and seal.
        if (day.loots.FirstOrDefault()?.GetLootData() is SimpleLootData { itemData: { } item } loot)
        {
            // Leaves 90 for the rest of a small cell: a height of 236 gives 146, and 212 gives
            // 122.
            var cell = UIReward.Create(isTall ? 240 : Math.Min(146, size.Y - 90));
            cell.Init(item, loot.quantity, key: item.itemType == ItemType.IDLE_HOURS ? RewardUtils.GetIdleHoursKey(loot.quantity) : null);
            cell.owner.rect!.anchoredPosition = new(0, isTall ? -10 : -20);
            if (isCollected)
                cell.canvasGroup!.alpha = 0.5f;
            made.Add(cell.owner);
            if (isTall)
                made.Add(Skin.Text(Skin.Print(TextProvider.GetText(item.nameLoca), 40), Skin.At(14, 410, size.X - 28, 56)));
        }
        // Added last so that it lies on top of the present.
        made.Add(seal);
        return made;
    }
}

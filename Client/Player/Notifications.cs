/*
 * Defines the messages that tell listeners about changed currencies and items, each with the
 * amount before and after and the source. The constructor settles the notification type, which
 * separates a change of what is owned from a change of what is displayed. The fields are
 * read-only, so one listener cannot alter what the next one reads.
 */
using Tarnwick.Records;

namespace Tarnwick.Client;

/// An owned or displayed amount has changed. Without a currency, all of them have.
public sealed class CurrencyUpdateNotification(
    bool visual,
    CurrencyEnum? currency,
    long oldAmount,
    long newAmount,
    ReceivableSourceEnum source,
    bool bouncingText
) : Notification(visual ? Type.CURRENCY_VISUAL_UPDATE : Type.CURRENCY_UPDATE)
{
    public readonly CurrencyEnum? currency = currency;
    public readonly long oldAmount = oldAmount;
    public readonly long newAmount = newAmount;
    public readonly ReceivableSourceEnum source = source;
    public readonly bool bouncingText = bouncingText;
}

/// <summary>
/// The type is a parameter so that the visual variant can reuse these fields; by default it is
/// ITEM_UPDATE.
/// </summary>
public class ItemUpdateNotification(
    ItemType itemType,
    int itemId,
    long oldAmount,
    long newAmount,
    ReceivableSourceEnum source,
    bool bouncingText = false,
    Notification.Type type = Notification.Type.ITEM_UPDATE
) : Notification(type)
{
    public readonly ItemType itemType = itemType;
    public readonly int itemId = itemId;
    public readonly long oldAmount = oldAmount;
    public readonly long newAmount = newAmount;
    public readonly ReceivableSourceEnum source = source;
    public readonly bool bouncingText = bouncingText;
}

/// <summary>
/// Being a subclass, it also passes a test for ItemUpdateNotification, so code that handles both
/// must look at the type. Its bouncingText is always false.
/// </summary>
public sealed class ItemVisualUpdateNotification(ItemType itemType, int itemId, long oldAmount, long newAmount, ReceivableSourceEnum source)
    : ItemUpdateNotification(itemType, itemId, oldAmount, newAmount, source, false, Type.ITEM_VISUAL_UPDATE);

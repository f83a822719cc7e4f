/*
 * Only records which currency is meant; it draws nothing itself.
 */
using Duskroll.Shop;

namespace Duskroll.Ui;

/// A currency's icon.
public sealed class PopUpImgElement(Store.Currency type) : PopupDataElement
{
    public Store.Currency Type { get; } = type;
}

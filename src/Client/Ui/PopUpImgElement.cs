using Duskroll.Shop;

namespace Duskroll.Ui;

/// <summary>Icon of a currency, or of a token, which has its own picture.</summary>
public sealed class PopUpImgElement(Store.Currency type, Picture? picture = null) : PopupDataElement
{
    public Store.Currency Type { get; } = type;

    public Picture? Picture { get; } = picture;
}

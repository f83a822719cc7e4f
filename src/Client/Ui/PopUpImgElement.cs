using Duskroll.Shop;

namespace Duskroll.Ui;

/// <summary>A currency's icon; tokens bring their own.</summary>
public sealed class PopUpImgElement(Store.Currency type, Picture? picture = null) : PopupDataElement
{
    public Store.Currency Type { get; } = type;

    public Picture? Picture { get; } = picture;
}

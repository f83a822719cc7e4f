using Duskroll.Engine.Interface;

namespace Duskroll.Ui;

/// <summary>A price on a popup's button, as a row of texts and icons. Its sizes are doubled, since it is shown at half scale.</summary>
public sealed class PopUpButtonFace : HorizontalLayout
{
    private const int SlotCount = 4;
    private const float IconSize = 88;

    private readonly Image[] _imgs =
    [
        .. Enumerable.Range(0, SlotCount).Select(_ => new Image { Size = new(IconSize, IconSize), StopsPointer = false }),
    ];
    private readonly Panel _strike = new(new PanelStyle(Look.Bad))
    {
        Anchor = new(new Vector2(0, 0.5f), new Vector2(1, 0.5f)), Height = 8, Angle = -5, StopsPointer = false, IgnoresLayout = true,
    };
    private readonly Label[] _texts = [.. Enumerable.Range(0, SlotCount).Select(_ => new Label(Look.Action) { Wraps = false })];

    public PopUpButtonFace()
    {
        (Spacing, Align) = (10, Anchor.Centre);
        Stretch = false;
        Children = [.. _imgs, .. _texts, _strike];
        Clear();
    }

    public Color Color
    {
        set
        {
            foreach (var text in _texts)
                text.Color = value;
        }
    }

    public Color IconColor
    {
        set
        {
            foreach (var image in _imgs)
                image.Color = value;
        }
    }

    /// <summary>Whether the price is struck through, as the one before a discount.</summary>
    public bool IsStruck
    {
        set
        {
            _strike.Active = value;
            _strike.Object.SiblingIndex = int.MaxValue;
        }
    }

    public void Clear()
    {
        foreach (var slot in Children)
            slot.Active = false;
    }

    /// <summary>Fills texts and icons in order; returns the number of elements that fitted.</summary>
    public int Fill(IEnumerable<PopupDataElement?> elements, float textSize, CurrencyThumbs thumbs, Action<PopUpLabel, Label> write)
    {
        var (images, texts) = (0, 0);
        foreach (var element in elements)
        {
            if (element is PopUpImgElement image && images < SlotCount)
            {
                _imgs[images].Picture = image.Picture ?? thumbs.GetSprite(image.Type);
                Use(_imgs[images++]);
            }
            else if (element is PopUpLabel label && texts < SlotCount)
            {
                _texts[texts].Style = _texts[texts].Style with { Size = textSize };
                write(label, _texts[texts]);
                Use(_texts[texts++]);
            }
        }
        return images + texts;
    }

    private static void Use(Widget slot)
    {
        slot.Active = true;
        slot.Object.SiblingIndex = int.MaxValue;
    }
}

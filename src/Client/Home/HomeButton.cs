using System.Reflection;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Models;
using Duskroll.Players;
using Duskroll.Ui;
using Duskroll.Ui.Widgets;

namespace Duskroll.Home;

/// <summary>Base class of the home screen's buttons: icon, caption, a badge for news and a ribbon for discounts. In a strip it also has a
/// note below.</summary>
public abstract class HomeButton : Button, IHomePart
{
    /// <summary>Height of the reason below an offer: two lines.</summary>
    private const float ReasonHeight = 48;

    private static readonly ButtonStyle _plain = new(new(Color.Clear), Look.Ink);
    private static readonly ButtonStyle _dark = new(Look.Plate with { Top = Look.Night, Bottom = Look.Night }, Look.Ink);

    private readonly Image _icon;
    private readonly Label _caption;
    private readonly Label? _note;
    private readonly Label? _reason;
    private readonly float _foot;
    private bool _hasModel;
    private float _discount;
    private double _nextLook;

    /// <summary><paramref name="icon"/> is a file name in content/pictures/places.</summary>
    protected HomeButton(string icon, string caption) : base(Look.Tile)
    {
        // Buttons that a HomeList creates have no attribute: they are offers in a strip.
        var edge = GetType().GetCustomAttribute<HomePartAttribute>()?.Edge ?? HomeEdge.OfferStrip;
        var isInStrip = edge is HomeEdge.EventStrip or HomeEdge.OfferStrip;
        if (edge == HomeEdge.Left)
            Style = _plain;
        else if (isInStrip)
            Style = _dark;
        var (iconSize, textSize) = edge switch
        {
            HomeEdge.Bottom => (76, 20),
            HomeEdge.Right => (56, 19),
            HomeEdge.Left => (48, 18),
            _ => (82, 23),
        };
        var size = Size = SizeAt(edge);
        var side = edge == HomeEdge.Left ? 0 : isInStrip ? 10 : 4;
        _foot = edge == HomeEdge.OfferStrip ? ReasonHeight : 0;
        Children =
        [
            _icon = new Image(new Picture($"places/{icon}"))
            {
                Anchor = Anchor.Top, Position = new(0, -(size.Y - _foot) * 0.11f), Size = new(iconSize * 1.6f, iconSize),
                StopsPointer = false,
            },
            _caption = new Label(caption, Look.Strong with { Size = textSize, Weight = 700, Capitals = edge == HomeEdge.Bottom })
            {
                Anchor = Anchor.BottomEdge, Margins = new(side, 0, side, isInStrip ? 38 + _foot : size.Y * 0.08f), Height = 30,
                Align = Anchor.Centre, Wraps = false,
            },
            // To the left of the badge.
            Ribbon = new Ribbon { Position = new(-26, Ribbon.Overhang) },
            Time = new TimeChip(isSmall: true)
            {
                Anchor = Anchor.TopLeft, Position = new(0, 10), IgnoresLayout = true, StopsPointer = false, Active = false,
            },
            Alert = new AlertBadge(),
        ];
        if (isInStrip)
            Object.AddChild((_note = new Label(Look.Small)
            {
                Anchor = Anchor.BottomEdge, Margins = new(6, 0, 6, 12 + _foot), Height = 26, Align = Anchor.Centre, Wraps = false,
            }).Object);
        if (_foot > 0)
            Object.AddChild((_reason = new Label(Look.Small with { Size = 17, LineHeight = 1.1f })
            {
                Anchor = Anchor.BottomEdge, Margins = new(8, 0, 8, 8), Height = _foot - 6, Align = Anchor.Centre,
            }).Object);
        Clicked = Press;
    }

    public virtual bool IsThere => true;

    public int News => Alert.Count;

    public bool IsFree { get; private set; }

    public virtual float Saving => Discount;

    protected AlertBadge Alert { get; }

    protected Ribbon Ribbon { get; }

    /// <summary>Time until the place closes, or until it can be used again.</summary>
    protected TimeChip Time { get; }

    /// <summary>Shows "new" on the ribbon while there is no discount.</summary>
    protected bool IsNewPlace
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            ShowRibbon();
        }
    }

    /// <summary>Current discount as a fraction of the price. Read regularly, since it depends on the time.</summary>
    protected virtual float Discount => 0;

    protected string Caption
    {
        get => _caption.Text;
        set => _caption.Text = value;
    }

    /// <summary>Null when something else, like a 3D model, is in the icon's place.</summary>
    protected Picture? Icon
    {
        get => _icon.Picture;
        set => (_icon.Picture, _icon.Color) = (value, value == null ? Color.Clear : Color.White);
    }

    /// <summary>Why the player gets this offer. Only shown in the strip of offers.</summary>
    protected string Reason
    {
        set => _reason?.Text = value;
    }

    internal static Vector2 SizeAt(HomeEdge edge) => edge switch
    {
        HomeEdge.Bottom => new(148, 136),
        HomeEdge.Right => new(165, 108),
        HomeEdge.Left => new(92, 94),
        HomeEdge.OfferStrip => new(230, 176 + ReasonHeight),
        _ => new(230, 176),
    };

    void IHomePart.Refresh(LocalProfile profile) => Refresh(profile);

    /// <summary>Sets the note below the caption in a strip; green when <paramref name="isFree"/>.</summary>
    protected void SetNote(string note, bool isFree = false)
    {
        IsFree = isFree;
        if (_note != null)
            (_note.Text, _note.Color) = (note, isFree ? Look.Good : Look.Muted);
    }

    /// <summary>Price, shown instead of the note.</summary>
    protected PriceTag Price
    {
        get
        {
            if (field == null)
            {
                Object.AddChild(
                    (field = new PriceTag(20)
                    {
                        Anchor = Anchor.Bottom, Position = new(0, 10 + _foot), Height = 30, StopsPointer = false,
                    }).Object);
                _note?.Active = false;
            }
            return field;
        }
    }

    /// <summary>Progress bar along the lower edge.</summary>
    protected Meter Fill
    {
        get
        {
            if (field == null)
                Object.AddChild((field = new Meter { Anchor = Anchor.BottomEdge, Margins = new(14, 0, 14, 4), Height = 6 }).Object);
            return field;
        }
    }

    /// <summary>Creates a 3D model to show instead of the icon in a strip, on first use. Null for none.</summary>
    protected virtual SceneObject? MakeModel(ModelKit kit) => null;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (_hasModel || _note == null)
            return;
        _hasModel = true;
        if (MakeModel(Host.Get<ModelKit>()) is not { } model)
            return;
        _icon.Active = false;
        var view = new ModelView { Anchor = Anchor.Top, Position = new(0, -12), Size = new(170, 96), Pitch = 14, Model = model };
        Object.AddChild(view.Object);
        view.Object.SiblingIndex = 0;
    }

    protected override void OnFrame()
    {
        if (Clock.UnscaledTime < _nextLook)
            return;
        _nextLook = Clock.UnscaledTime + 1;
        if (Discount == _discount)
            return;
        _discount = Discount;
        ShowRibbon();
    }

    private void ShowRibbon()
    {
        Ribbon.ShowDiscount(_discount);
        if (IsNewPlace && _discount == 0)
            Ribbon.Text = Garage.Texts.New;
    }

    private void Press()
    {
        Object.GetAbove<HomeStrip>()?.Back();
        Open(App.ScreenManager!);
    }

    /// <summary>Opens what the button leads to.</summary>
    protected abstract void Open(ScreenManager menus);

    /// <summary>Updates the button after any change of the profile.</summary>
    protected virtual void Refresh(LocalProfile profile)
    {
    }
}

using Duskroll.Engine.Text;

namespace Duskroll.Engine.Interface;

/// <summary>The theme: colours, text styles and shapes of the whole interface.</summary>
public static class Look
{
    public static readonly Color Night = new(0x12171C);
    public static readonly Color Steel = new(0x1C242B);
    public static readonly Color Raised = new(0x27323B);
    public static readonly Color Line = new(0x3B4A55);
    public static readonly Color Ink = new(0xEAF0F2);
    public static readonly Color Muted = new(0x93A4AE);

    /// <summary>For a screen's main action, the line at the top of panels, and progress.</summary>
    public static readonly Color Amber = new(0xF2A33A);
    public static readonly Color AmberLight = new(0xFFBE55);
    public static readonly Color AmberDark = new(0xE0861F);

    /// <summary>For premium items, gold, and names of clans.</summary>
    public static readonly Color Gold = new(0xF7D03E);

    /// <summary>The teams in battle.</summary>
    public static readonly Color Ally = new(0x30D7FF);
    public static readonly Color Enemy = new(0xFF5D00);

    /// <summary>For gains and what can be claimed; for losses and alerts.</summary>
    public static readonly Color Good = new(0x7BC043);
    public static readonly Color Bad = new(0xE5484D);

    /// <summary>Text colours on amber and gold.</summary>
    public static readonly Color OnAmber = new(0x201405);
    public static readonly Color OnGold = new(0x2B2103);

    /// <summary>Tint of the gold icon on a golden button, where it would be invisible.</summary>
    public static readonly Color GoldOnGold = new(0.2f, 0.16f, 0.1f);

    /// <summary>Overlay that darkens the screen behind a window.</summary>
    public static readonly Color Dim = Color.Black.Fade(0.68f);

    /// <summary>The unfilled part of a bar.</summary>
    public static readonly Color Groove = new(0x0D1115);

    public const float CutSmall = 10;
    public const float Cut = 16;
    public const float CutLarge = 24;

    /// <summary>Minimum size of a control.</summary>
    public const float Touch = 56;

    /// <summary>Minimum size of text.</summary>
    public const float MinTextSize = 17;

    public static readonly TextStyle Title = new(38, 800, Ink) { Capitals = true, Spacing = 2 };
    public static readonly TextStyle Heading = new(30, 800, Ink);
    public static readonly TextStyle Value = new(28, 700, Ink);
    public static readonly TextStyle Strong = new(26, 600, Ink);
    public static readonly TextStyle Body = new(24, 400, Ink);
    public static readonly TextStyle Note = new(24, 400, Muted);
    public static readonly TextStyle Small = new(19, 400, Muted);
    public static readonly TextStyle Caption = new(18, 600, Muted) { Capitals = true, Spacing = 2 };

    /// <summary>Button text; the colour comes from the button's style.</summary>
    public static readonly TextStyle Action = new(30, 800, Ink) { Capitals = true, Align = TextAlign.Centre };

    /// <summary>A window with its shadow, and a dark row inside.</summary>
    public static readonly PanelStyle Window = new(Raised, new(0x1A2229))
    {
        Cut = CutLarge, Border = 2, BorderColor = Line, TopLine = 5, TopLineColor = Amber, Shadow = 56, ShadowDrop = 14, ShadowAlpha = 0.7f,
    };

    public static readonly PanelStyle Row = new(Night) { Radius = 4 };

    /// <summary>Background of a window's title. Inside the border, so its corner is a little smaller.</summary>
    public static readonly PanelStyle TitleStrip = new(Night) { Cut = CutLarge - 4, CutsBelow = false };

    /// <summary>A panel on a screen, without and with the amber line.</summary>
    public static readonly PanelStyle Plate = new(Raised.Fade(0.96f), new Color(0x1A2229).Fade(0.96f))
    {
        Cut = Cut, Border = 2, BorderColor = Line,
    };
    public static readonly PanelStyle FreePlate = Plate with { BorderColor = Good };
    public static readonly PanelStyle MarkedPlate = Plate with { TopLine = 4, TopLineColor = Amber };

    /// <summary>A small dark field for amounts of money and for typed text.</summary>
    public static readonly PanelStyle Field = new(Night) { Cut = CutSmall, Border = 2, BorderColor = Line };
    public static readonly PanelStyle HoveredField = Field with { BorderColor = Muted };
    public static readonly PanelStyle EditedField = Field with { BorderColor = Ally };

    /// <summary>Tags on cards and beside names: for losses and savings, and for praise.</summary>
    public static readonly PanelStyle Ribbon = new(Bad) { Cut = 6 };
    public static readonly PanelStyle Praise = new(Good) { Cut = 8 };

    /// <summary>A translucent panel over the battle.</summary>
    public static readonly PanelStyle BattlePlate = new(Steel.Fade(0.82f), Night.Fade(0.82f)) { Cut = Cut, Border = 2, BorderColor = Line };

    /// <summary>Panels that are selected, can be claimed, or are golden: rare, or paid with gold.</summary>
    public static readonly PanelStyle ChosenPlate = new(new(0x3A2E1E), new(0x241D16)) { Cut = Cut, Border = 3, BorderColor = Amber };
    public static readonly PanelStyle GoodPlate = new(new(0x24351F), new(0x17220F)) { Cut = Cut, Border = 2, BorderColor = Good };
    public static readonly PanelStyle GoldPlate = new(new(0x2E2A1B), new(0x1D1B14))
    {
        Cut = Cut, Border = 2, BorderColor = Gold.Fade(0.6f),
    };

    public static readonly PanelStyle Bar = new(Groove) { Radius = 3 };

    /// <summary>The filled part of a bar, and the knob of a slider; tinted when painted.</summary>
    public static readonly PanelStyle BarFill = new(Color.White) { Radius = 3 };
    public static readonly PanelStyle Knob = new(Color.White) { Cut = 8 };

    public static readonly ButtonStyle Main = new(new(AmberLight, AmberDark) { Cut = Cut }, OnAmber);
    public static readonly ButtonStyle Plain = new(new(new(0x4A5B67), new(0x33414B)) { Cut = Cut }, Ink);
    public static readonly ButtonStyle Premium = new(new(new(0xFFE27A), new(0xDFB01F)) { Cut = Cut }, OnGold);

    /// <summary>For free items, and for rewards that the player has earned.</summary>
    public static readonly ButtonStyle Claim = new(new(new(0x93D759), new(0x5B9A2B)) { Cut = Cut }, new(0x101E07));
    public static readonly ButtonStyle Danger = new(new(new(0xF0696D), new(0xB92E33)) { Cut = Cut }, Ink);

    /// <summary>For rarely used actions beside a more important button.</summary>
    public static readonly ButtonStyle Quiet = new(new(Night) { Cut = Cut, Border = 2, BorderColor = Line }, Ink);

    /// <summary>For buttons that look like a panel.</summary>
    public static readonly ButtonStyle Tile = new(Plate, Ink);
    public static readonly ButtonStyle Purse = new(Field, Ink);
    public static readonly ButtonStyle Icon = new(new(Raised) { Cut = CutSmall, Border = 2, BorderColor = Line }, Ink);

    /// <summary>Outline of the focused control.</summary>
    public static readonly PanelStyle Focus = new(Color.Clear) { Cut = Cut, Border = 4, BorderColor = Ally };
}

/*
 * Lays out one line of the controls help: the keys in a panel on the left, the action beside it
 * and a hidden tick on the right. OfTank makes the full list, with texts for touch or for keyboard
 * and mouse.
 */
using Duskroll.Engine.Input;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;
using Duskroll.Ui.Widgets;

namespace Duskroll.Battle.View.Hud;

/// <summary>An action of the tank with its keys; ticked when the player has done it.</summary>
public sealed class ControlRow : Widget
{
    private static readonly TextStyle _keyStyle = Look.Strong with { Size = 21 };

    private readonly Image _tick;
    private readonly Panel _key;

    public ControlRow(string keys, string what) : this(new Label(keys, _keyStyle), what)
    {
    }

    /// <summary>
    /// Takes a finished label instead of a text, so that OfTank can pass a KeyLabel built from the
    /// driving keys. The label is stretched over the key panel here, whatever its earlier anchor
    /// was.
    /// </summary>
    private ControlRow(Label keys, string what)
    {
        Height = 52;
        (keys.Anchor, keys.Margins, keys.Align) = (Anchor.Fill, new(8, 0), Anchor.Centre);
        // The text's margins keep it clear of its neighbours: 190 is the key panel's 172 plus 18,
        // and 40 is the tick's 30 plus 10.
        Children =
        [
            _key = new Panel(Look.Icon.Panel)
            {
                Anchor = Anchor.Left, Size = new(172, 46), StopsPointer = false,
                Children = [keys],
            },
            new Label(what, Look.Body) { Anchor = Anchor.Fill, Margins = new(190, 0, 40, 0) },
            _tick = new Image(Ui.Icons.Get("selected")) { Anchor = Anchor.Right, Size = new(30), StopsPointer = false, Active = false },
        ];
    }

    /// <summary>Rows for all actions: drive, turn the turret, fire and zoom.</summary>
    public static ControlRow[] OfTank(bool isTouch) =>
    [
        isTouch ? new(Texts.DriveTouch, Texts.Drive) : new(new KeyLabel(_keyStyle, Key.W, Key.A, Key.S, Key.D), Texts.Drive),
        new(isTouch ? Texts.TurnTouch : Texts.TurnKeys, Texts.Turn),
        new(isTouch ? Texts.FireTouch : Texts.FireKeys, Texts.Fire), new(isTouch ? Texts.ZoomTouch : Texts.ZoomKeys, Texts.Zoom),
    ];
}

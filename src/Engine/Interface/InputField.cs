/*
 * Holds the state of an editable text and controls when editing starts and ends. GainFocus sets
 * _isEditing and passes the field to Display, which animates the caret; LoseFocus accepts a
 * pending composition, resets the scroll and raises Ended. Changes of the text arrive in
 * TextChanged, from the Text property or from Change, and go through Rearrange, CaretMoved and
 * Changed in that order. Rearrange only marks the layout as outdated, and Arrange rebuilds it when
 * it is next needed. Keys and the pointer move the caret only while _isEditing is set.
 */
using Duskroll.Engine.Input;
using Duskroll.Engine.Text;

namespace Duskroll.Engine.Interface;

/// <summary>A text field with one or several lines.</summary>
public partial class InputField : Control, IDrag, IMoving
{
    private const float Margin = 18;

    /// <summary>Distance of the first of several lines from the upper edge.</summary>
    private const float FirstLine = 12;
    /// <summary>
    /// Seconds for which the caret is shown, and then hidden for as long.
    /// </summary>
    private const double BlinkTime = 0.6;

    private readonly TextEditor _editor = new();
    private readonly TextLayout _layout = new();
    private readonly Label _placeholder;
    private TextStyle _style = Look.Body;
    private int _composedCaret;
    private string _before = "";
    private bool _isEditing;
    /// <summary>
    /// Width and mirroring for which _layout was built; null forces a rebuild.
    /// </summary>
    private (float Width, bool IsMirrored)? _arranged;
    private Vector2 _scroll;
    private double _caretMoved;
    private bool _caretShown;

    public InputField(string placeholder = "")
    {
        _placeholder = new Label(placeholder, Look.Note) { Anchor = Anchor.Fill, Margins = new(Margin, 4), Align = Anchor.Left };
        Object.AddChild(_placeholder.Object);
    }

    /// <summary>Text that an input method is composing, before it becomes part of <see cref="Text"/>.</summary>
    private string Composed
    {
        get;
        // The initial value goes straight to the backing field, so constructing a field doesn't
        // call Host here.
        set
        {
            field = value;
            Host.Get<Devices>().IsComposing = value.Length > 0;
        }
    } = "";

    /// <summary>Called after every change, also by code.</summary>
    public Action<string>? Changed { get; set; }

    /// <summary>Called when editing ends, by Enter or by losing the focus.</summary>
    public Action<string>? Ended { get; set; }

    /// <summary>Called when the player presses Enter, after <see cref="Ended"/>.</summary>
    public Action<string>? Submitted { get; set; }

    public string Text
    {
        get => _editor.Text;
        set
        {
            // Setting the same text raises nothing, so a Changed handler that writes it back
            // doesn't start a loop.
            if (_editor.Text == value)
                return;
            _editor.SetText(value ?? "");
            TextChanged();
        }
    }

    public string Placeholder
    {
        get => _placeholder.Text;
        set => _placeholder.Text = value;
    }

    /// <summary>Maximum length in characters; 0 for no limit.</summary>
    public int Limit
    {
        get => _editor.Limit;
        set => _editor.Limit = value;
    }

    /// <summary>Whether Enter inserts a line break instead of ending the editing.</summary>
    public bool IsMultiline
    {
        get => _editor.IsMultiline;
        set
        {
            _editor.IsMultiline = value;
            (_placeholder.Align, _placeholder.Margins) = (value ? Anchor.TopLeft : Anchor.Left, new(Margin, value ? FirstLine : 4));
            Rearrange();
        }
    }

    public TextStyle Style
    {
        get => _style;
        set
        {
            _style = value;
            Rearrange();
        }
    }

    protected override bool Yields => false;

    /// <summary>Focuses the field.</summary>
    public void Edit() => Host.Get<Focus>().Control = this;

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        if (!_isEditing)
            return;
        var place = GetPlace(pointer.Position);
        if (pointer.Clicks >= 3)
            _editor.SelectAll();
        else if (pointer.Clicks == 2)
            _editor.SelectWord(place);
        else
            _editor.MoveTo(place, pointer.Modifiers.HasFlag(KeyModifiers.Shift));
        CaretMoved();
    }

    public void OnDrag(PointerEvent pointer)
    {
        if (!_isEditing)
            return;
        _editor.MoveTo(GetPlace(pointer.Position), select: true);
        CaretMoved();
    }

    bool IMoving.Advance(float delta)
    {
        // Counts from the last movement of the caret, not from delta: after 1 s, 1 % 1.2 = 1 is
        // past 0.6 and the caret is hidden; after 1.3 s, the remainder of 0.1 shows it again.
        var shown = (Host.Clock.UnscaledTime - _caretMoved) % (2 * BlinkTime) < BlinkTime;
        if (shown != _caretShown)
        {
            _caretShown = shown;
            Repaint();
        }
        return _isEditing;
    }

    protected internal override void Submit() => Edit();

    protected internal override void GainFocus()
    {
        base.GainFocus();
        // Without interaction, editing doesn't start, and LoseFocus then skips its own steps as
        // well.
        if (!Placement.IsInteractable)
            return;
        _isEditing = true;
        _before = Text;
        Host.Get<Devices>().IsEditing = true;
        Host.Get<Display>().Move(this);
        CaretMoved();
    }

    protected internal override void LoseFocus()
    {
        base.LoseFocus();
        if (!_isEditing)
            return;
        // Must come before _isEditing is cleared, because Change ignores edits after that.
        AcceptComposed();
        _isEditing = false;
        _scroll = default;
        Rearrange();
        Host.Get<Devices>().IsEditing = false;
        if (Host.Has<ITextEntry>())
            Host.Get<ITextEntry>().End();
        Ended.Raise(Text);
    }

    /// <summary>The input method forgets what it was composing when another program comes to the front.</summary>
    protected override void OnFocus(bool focused) => AcceptComposed();

    protected override void OnDisabled()
    {
        base.OnDisabled();
        if (_isEditing)
            Host.Get<Focus>().Control = null;
    }

    /// <summary>Inserts an unfinished word: a player who presses "Send" now means it, too.</summary>
    private void AcceptComposed()
    {
        if (Composed is not { Length: > 0 } unfinished)
            return;
        // Cleared before the insertion, or the layout would show the word twice. Rearrange is
        // called here too, because Change skips TextChanged if the insertion leaves the text as it
        // was.
        Composed = "";
        Rearrange();
        Change(() => _editor.Insert(unfinished));
    }

    private void TextChanged()
    {
        // CaretMoved needs the mark from Rearrange to scroll by the new text, and Changed comes
        // last so that its handler finds the field up to date.
        Rearrange();
        CaretMoved();
        Changed.Raise(Text);
    }

    private void Rearrange()
    {
        _arranged = null;
        _placeholder.Active = Text.Length == 0 && Composed.Length == 0;
        Repaint();
    }

    private void CaretMoved()
    {
        // Restarts the blinking, so the caret stays visible while it moves.
        _caretMoved = Host.Clock.UnscaledTime;
        Repaint();
        if (!_isEditing)
            return;
        Arrange();
        ScrollToCaret();
        if (!Host.Has<ITextEntry>())
            return;
        var caret = GetCaretRect();
        var world = Object.World;
        // The transform can swap the corners, so they are sorted again. The width below is at
        // least 1, since a caret of 2 units at a scale of 0.4 would be cut to 0.
        var (a, b) = (Vector2.Transform(caret.Min, world), Vector2.Transform(caret.Max, world));
        var (min, max) = (Vector2.Min(a, b), Vector2.Max(a, b));
        Host.Get<ITextEntry>().Begin(new((int)min.X, (int)min.Y, Math.Max(1, (int)(max.X - min.X)), (int)(max.Y - min.Y)));
    }
}

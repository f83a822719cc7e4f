/*
 * Turns typed text, input method compositions and keys into edits of the shared _editor. Edits of
 * the text run through Change, which ignores them unless the field is being edited and
 * interactable, and reports a real difference through TextChanged. Movements of the caret skip
 * Change and end in CaretMoved, which scrolls and restarts the blinking. While something is being
 * composed, PressKey keeps keys from the editor, so its indices refer to Text alone.
 */
using Duskroll.Engine.Input;

namespace Duskroll.Engine.Interface;

// Typing and key handling.
public partial class InputField
{
    private IClipboard Clipboard => IClipboard.Of(Host);

    protected internal override void Type(string text)
    {
        Composed = "";
        Change(() => _editor.Insert(text));
    }

    protected internal override void Compose(string text, int caret)
    {
        if (!_isEditing)
            return;
        // The composition replaces the selection, as typing would, so the selected text goes as
        // soon as composing starts.
        if (text.Length > 0 && _editor.HasSelection)
            Change(() => _editor.Insert(""));
        (Composed, _composedCaret) = (text, Math.Clamp(caret, 0, text.Length));
        Rearrange();
        CaretMoved();
    }

    protected internal override bool PressKey(Key key, KeyModifiers modifiers)
    {
        if (!_isEditing)
            return false;
        // Keys belong to the input method while it composes. Escape ends only that.
        if (Composed.Length > 0)
        {
            if (key == Key.Escape)
                Compose("", 0);
            return true;
        }
        var select = modifiers.HasFlag(KeyModifiers.Shift);
        var word = (modifiers & (KeyModifiers.Control | KeyModifiers.Alt)) != 0;
        // Windows reports AltGr as Control with Alt. It types letters: AltGr+A is "ą" on a Polish keyboard.
        var isShortcut = modifiers.HasFlag(KeyModifiers.Command)
            || (modifiers & (KeyModifiers.Control | KeyModifiers.Alt)) == KeyModifiers.Control;
        // Shortcuts that PressShortcut doesn't know go on to the switch, so Control+Left still
        // moves by a word.
        if (isShortcut && PressShortcut(key))
            return true;
        switch (key)
        {
            case Key.Tab:
                // False leaves Tab to the caller; other keys that the switch doesn't list still
                // count as handled.
                return false;
            case Key.Escape or Key.Back:
                Host.Get<Focus>().Control = null;
                return true;
            case Key.Enter or Key.KeypadEnter when !IsMultiline:
                Host.Get<Focus>().Control = null;
                Submitted.Raise(Text);
                return true;
            case Key.Enter or Key.KeypadEnter: Change(() => _editor.Insert("\n")); break;
            case Key.Backspace: Change(() => _editor.Erase(-1, word)); break;
            case Key.Delete: Change(() => _editor.Erase(1, word)); break;
            // The editor steps in text order, so in right-to-left text the left arrow goes
            // forward.
            case Key.Left: _editor.Step(IsRightToLeft ? 1 : -1, word, select); break;
            case Key.Right: _editor.Step(IsRightToLeft ? -1 : 1, word, select); break;
            case Key.Up: MoveLine(-1, select); break;
            case Key.Down: MoveLine(1, select); break;
            case Key.Home: _editor.MoveTo(FindLineEdge(-1), select); break;
            case Key.End: _editor.MoveTo(FindLineEdge(1), select); break;
        }
        CaretMoved();
        return true;
    }

    private bool PressShortcut(Key key)
    {
        switch (key)
        {
            case Key.A:
                _editor.SelectAll();
                break;
            case Key.C or Key.X when _editor.HasSelection:
                Clipboard.Text = _editor.Selected;
                if (key == Key.X)
                    Change(() => _editor.Insert(""));
                break;
            case Key.V:
                var pasted = Clipboard.Text;
                Change(() => _editor.Insert(pasted));
                break;
            default:
                // C and X arrive here when nothing is selected. They count as handled, but leave
                // the clipboard as it is.
                return key is Key.C or Key.X;
        }
        CaretMoved();
        return true;
    }

    private void Change(Action change)
    {
        if (!_isEditing || !Placement.IsInteractable)
            return;
        // An edit can leave the text as it was, such as erasing backwards at the start; Changed is
        // then not raised.
        var before = Text;
        change();
        if (Text != before)
            TextChanged();
    }

    private void MoveLine(int way, bool select)
    {
        Arrange();
        var (x, line) = _layout.GetCaret(_editor.Caret);
        // Above the first line the caret goes to the start of the text, below the last one to its
        // end.
        if (line + way < 0 || line + way >= _layout.Lines.Length)
            _editor.MoveTo(way < 0 ? 0 : Text.Length, select);
        else
            _editor.MoveTo(_layout.GetIndex(new(x, _layout.Lines[line + way].Top + 1)), select);
    }

    private int FindLineEdge(int way)
    {
        Arrange();
        // In "ab cd", wrapped after the space, the first line runs from 0 to 3, and the End key
        // gives 2.
        var line = _layout.Lines[_layout.GetCaret(_editor.Caret).Line];
        if (way < 0)
            return line.Start;
        // The end of a wrapped line is also the start of the next one, so the caret stops before the last space.
        return line.End < Text.Length && Text[line.End] != '\n' ? line.End - 1 : line.End;
    }
}

using System.Globalization;
using System.Text;

namespace Duskroll.Engine.Interface;

/// <summary>Text editing logic without visuals: text, caret and selection.</summary>
internal sealed class TextEditor
{
    public string Text { get; private set; } = "";

    public int Caret { get; private set; }

    /// <summary>The end of the selection opposite the caret.</summary>
    public int Mark { get; private set; }

    /// <summary>Maximum length in characters; 0 for no limit.</summary>
    public int Limit { get; set; }

    public bool IsMultiline { get; set; }

    public bool HasSelection => Caret != Mark;

    public int SelectionStart => Math.Min(Caret, Mark);

    public int SelectionEnd => Math.Max(Caret, Mark);

    public string Selected => Text[SelectionStart..SelectionEnd];

    public void SetText(string text)
    {
        Text = Clean(text);
        if (Limit > 0)
            Text = Cut(Text, Limit);
        Caret = Mark = Text.Length;
    }

    /// <summary>Moves the caret to an index, or before the visible character that contains it.</summary>
    public void MoveTo(int place, bool select)
    {
        Caret = FindStart(Text, place);
        if (!select)
            Mark = Caret;
    }

    /// <summary>Moves the caret by one visible character or by a word.</summary>
    public void Step(int way, bool word, bool select)
    {
        if (HasSelection && !select)
            MoveTo(way < 0 ? SelectionStart : SelectionEnd, false);
        else
            MoveTo(word ? FindWord(Caret, way) : FindLetter(Caret, way), select);
    }

    public void SelectAll() => (Mark, Caret) = (0, Text.Length);

    public void SelectWord(int place)
    {
        var (start, end) = (Math.Clamp(place, 0, Text.Length), Math.Clamp(place, 0, Text.Length));
        while (start > 0 && IsOfWord(Text[start - 1]))
            start--;
        while (end < Text.Length && IsOfWord(Text[end]))
            end++;
        (Mark, Caret) = (start, end);
    }

    /// <summary>Replaces the selection, and truncates the text at the limit.</summary>
    public void Insert(string text)
    {
        text = Clean(text);
        var rest = Text.Remove(SelectionStart, SelectionEnd - SelectionStart);
        if (Limit > 0)
            text = Cut(text, Math.Max(0, Limit - rest.Length));
        var start = SelectionStart;
        Text = rest.Insert(start, text);
        Caret = Mark = start + text.Length;
    }

    public void Erase(int way, bool word)
    {
        if (!HasSelection)
            Mark = word ? FindWord(Caret, way) : FindLetter(Caret, way);
        Insert("");
    }

    private int FindLetter(int from, int way)
    {
        if (way > 0)
            return from >= Text.Length ? from : from + StringInfo.GetNextTextElementLength(Text, from);
        return FindStart(Text, from - 1);
    }

    private int FindWord(int from, int way)
    {
        var at = from;
        if (way < 0)
        {
            while (at > 0 && !IsOfWord(Text[at - 1]))
                at--;
            while (at > 0 && IsOfWord(Text[at - 1]))
                at--;
            return at;
        }
        while (at < Text.Length && IsOfWord(Text[at]))
            at++;
        while (at < Text.Length && !IsOfWord(Text[at]))
            at++;
        return at;
    }

    private string Clean(string text)
    {
        // Text copied from a letter or a table often ends with a line break.
        if (!IsMultiline)
            text = text.Trim('\r', '\n');
        var clean = new StringBuilder(text.Length);
        foreach (var letter in text.Replace("\r\n", "\n"))
        {
            if (letter is '\n' or '\r' or '\t')
                clean.Append(IsMultiline && letter != '\t' ? '\n' : ' ');
            else if (!char.IsControl(letter))
                clean.Append(letter);
        }
        return clean.ToString();
    }

    /// <summary>Accents and vowel signs may be characters of their own.</summary>
    private static bool IsOfWord(char letter) => char.IsLetterOrDigit(letter)
        || char.GetUnicodeCategory(letter) is UnicodeCategory.NonSpacingMark or UnicodeCategory.SpacingCombiningMark;

    /// <summary>Start of the visible character at an index: letters with their accents, and composed emoji, are one.</summary>
    private static int FindStart(string text, int index)
    {
        if (index >= text.Length)
            return text.Length;
        var (at, next) = (0, 0);
        while (next <= index)
            (at, next) = (next, next + StringInfo.GetNextTextElementLength(text, next));
        return at;
    }

    private static string Cut(string text, int length) => text[..FindStart(text, length)];
}

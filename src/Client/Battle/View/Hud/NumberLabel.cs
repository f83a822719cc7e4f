using System.Globalization;
using System.Text;
using Duskroll.Engine.Interface;
using Duskroll.Engine.Text;

namespace Duskroll.Battle.View.Hud;

/// <summary>A label for numbers that formats its text only when the number changes.</summary>
public sealed class NumberLabel(TextStyle style, string format = "{0}") : Label(style)
{
    private readonly CompositeFormat _format = CompositeFormat.Parse(format);
    private int? _number;

    public int? Number
    {
        get => _number;
        set
        {
            if (_number == value)
                return;
            _number = value;
            Text = value == null ? "" : string.Format(CultureInfo.CurrentCulture, _format, value);
        }
    }
}

using System.Globalization;

namespace Duskroll.Data;

/// <summary>A record of game data. It is loaded once and shared.</summary>
public abstract class DataRecord : INamed
{
    /// <summary>The record's key in its file, for logs, analytics and references. Not shown to players.</summary>
    public string Name { get; internal set; } = "";

    public override string ToString() => $"{Name} ({GetType().Name})";

    /// <summary>Overwrites values with the server's, for the rest of the run.</summary>
    private protected void WriteOver(SimpleJsonOverride content) => content.Overwrite(this);

    private protected static string TextOf(LocalizationKey? key, params string[] parameters) => key?.GetLocalized(parameters) ?? "";

    private protected static string Number(int number) => number.ToString(CultureInfo.CurrentCulture);

    private protected static string ChineseTextOf(LocalizationKey? key) => key?.GetLocalizedZhs() ?? "";
}

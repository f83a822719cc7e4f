using System.Globalization;

namespace Duskroll.Data;

/// <summary>A record of the game's content. It is loaded once and shared by everything that refers to it.</summary>
public abstract class DataRecord : INamed
{
    /// <summary>The record's own name, never shown to players: it stands in logs, in reports and in the files that refer to it.</summary>
    public string Name { get; internal set; } = "";

    public override string ToString() => $"{Name} ({GetType().Name})";

    /// <summary>Writes the server's values over the stored ones, for the rest of the run.</summary>
    private protected void WriteOver(SimpleJsonOverride content) => content.Overwrite(this);

    private protected static string TextOf(LocalizationKey? key, params string[] parameters) => key?.GetLocalized(parameters) ?? "";

    private protected static string Number(int number) => number.ToString(CultureInfo.CurrentCulture);

    private protected static string ChineseTextOf(LocalizationKey? key) => key?.GetLocalizedZhs() ?? "";
}

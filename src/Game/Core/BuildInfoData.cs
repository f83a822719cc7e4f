/*
 * Parses text into a fixed set of names, each of which starts with an empty value, so that the
 * properties' lookups can't miss. Text without the header line is refused. ToString writes the
 * header and values in a form that the constructor can read again.
 */
namespace Duskroll.Core;

/// <summary>Reads the build information that is embedded in the application: lines of "name: value".</summary>
public sealed class BuildInfoData
{
    private const string Header = "[BuildInfo]";

    private static readonly string[] _names =
    [
        nameof(AppVersion), nameof(BuildNumber), nameof(BuildDate), nameof(IsRetail), nameof(IsDevelopmentBuild),
        nameof(CompanyName), nameof(ProductName), nameof(iPhoneBundleIdentifier),
    ];

    private readonly Dictionary<string, string> _values = _names.ToDictionary(n => n, _ => "");

    public BuildInfoData(string text)
    {
        var lines = text.Split('\n');
        if (lines[0].TrimEnd('\r') != Header)
            throw new FormatException("Not a BuildInfo");
        foreach (var line in lines)
        {
            // Splits at the first colon only: "BuildDate: 10:30" gives "10:30". Names must match
            // exactly, including case; unknown ones are skipped, and the last of several equal
            // ones wins.
            if (line.IndexOf(':') is >= 0 and var colon && _values.ContainsKey(line[..colon]))
                _values[line[..colon]] = line[(colon + 1)..].Trim();
        }
        IsRetail = Flag(nameof(IsRetail));
        IsDevelopmentBuild = Flag(nameof(IsDevelopmentBuild));
    }

    public string AppVersion => _values[nameof(AppVersion)];

    public string BuildNumber => _values[nameof(BuildNumber)];

    [Unused]
    public string BuildDate => _values[nameof(BuildDate)];

    [Unused]
    public bool IsRetail { get; }

    [Unused]
    public bool IsDevelopmentBuild { get; }

    [Unused]
    public string CompanyName => _values[nameof(CompanyName)];

    public string ProductName => _values[nameof(ProductName)];

    [Unused]
    public string iPhoneBundleIdentifier => _values[nameof(iPhoneBundleIdentifier)];

    public override string ToString() => string.Join('\n', [Header, .. _names.Select(n => $"{n}: {_values[n]}")]);

    private bool Flag(string name)
    {
        // A missing or empty value means false; text other than true or false, in any case, throws
        // a FormatException.
        var flag = _values[name] != "" && bool.Parse(_values[name]);
        _values[name] = flag.ToString();
        return flag;
    }
}

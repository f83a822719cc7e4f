namespace Duskroll.Data;

/// <summary>A country's flag, which players show beside their name.</summary>
[RecordFolder("flags")]
public sealed class FlagData : DataRecord, IUniquelyIdentified
{
    /// <summary>Code of the game's own flag, which belongs to no country.</summary>
    public const string OwnCode = "DR";

    private UniqueId _uniqueId;
    private string _countryName = "";
    private string _countryCode = "";
    private Continent _continent;
    private Picture? _spritePath;
    private List<FlagData> _enemys = [];

    public enum Continent
    {
        Europe,
        AfricaMiddleEastAndIndia,
        LatinAmericaAndTheCaribbean,
        AsiaPacific,
        UnitedStatesCanadaAndPuertoRico,
        Other,
    }

    public UniqueId UniqueId => _uniqueId;

    [Unused]
    public new string Name => _countryName;

    /// <summary>The country's name in the player's language.</summary>
    public string Title => new LocalizationKey($"flags.{Code.ToLowerInvariant()}");

    public string Code => _countryCode;

    public Continent FlagContinent => _continent;

    public Picture? Sprite => _spritePath;

    /// <summary>Flags of rival countries, which bots may use.</summary>
    public IReadOnlyList<FlagData> Enemys => _enemys;

    public static string ContinentName(Continent continent) => new LocalizationKey(continent switch
    {
        Continent.Europe => "flags.europe",
        Continent.AfricaMiddleEastAndIndia => "flags.africa-middle-east-and-india",
        Continent.LatinAmericaAndTheCaribbean => "flags.latin-america-and-the-caribbean",
        Continent.AsiaPacific => "flags.asia-pacific",
        Continent.UnitedStatesCanadaAndPuertoRico => "flags.united-states-canada-and-puerto-rico",
        _ => "flags.other",
    });
}

namespace Duskroll.Data;

/// The country flag that players show beside their name.
[RecordFolder("flags")]
public sealed class FlagData : DataRecord, IUniquelyIdentified
{
    /// The flag of no country but the game's.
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

    public new string Name => _countryName;

    public string Code => _countryCode;

    public Continent FlagContinent => _continent;

    public Picture? Sprite => _spritePath;

    /// Rival flags, from which bots choose theirs.
    public IReadOnlyList<FlagData> Enemys => _enemys;

    public static string ContinentName(Continent continent) => continent switch
    {
        Continent.Europe => "Europe",
        Continent.AfricaMiddleEastAndIndia => "Africa Middle East and India",
        Continent.LatinAmericaAndTheCaribbean => "Latin America and the Caribbean",
        Continent.AsiaPacific => "Asia Pacific",
        Continent.UnitedStatesCanadaAndPuertoRico => "United States, Canada and Puerto Rico",
        Continent.Other => "Other",
        _ => "",
    };
}

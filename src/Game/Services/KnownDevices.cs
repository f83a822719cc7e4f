/*
 * Rates a device from 0 to 3 with fixed tables. FindLevel starts with the exact model name, falls
 * back to the exact processor name, and then lets parts of the model name override either result.
 * The tables are built once, when the class is first used.
 */
namespace Duskroll.Services;

/// <summary>Graphics quality levels of phones, by graphics processor and model.</summary>
public static class KnownDevices
{
    private static readonly Dictionary<string, int> _processors = Table(
        (1, ["Adreno (TM) 220", "Adreno (TM) 305", "Adreno (TM) 320", "Mali-400 MP", "NVIDIA Tegra", "ULP GeForce"]),
        (2,
        [
            "Adreno (TM) 330", "Adreno (TM) 420", "Adreno (TM) 430", "Adreno 540", "Mali-G71", "Mali-T760", "Mali-T760 MP6",
            "PowerVR SGX 540",
            "PowerVR SGX 543", "ULP GeForce 2",
        ]),
        (3, ["Adreno (TM) 506", "Adreno (TM) 530", "Adreno (TM) 540", "Mali-G71 MP20", "Mali-T880", "Mali-T880 MP12"]));

    private static readonly Dictionary<string, int> _models = Table(
        (0,
        [
            "samsung GT-P3113", "samsung GT-P5113", "samsung GT-P5210", "samsung GT-P7500", "samsung SAMSUNG-SGH-I727", "samsung SM-T210R",
            "samsung SM-T310", "motorola DROID RAZR",
        ]),
        (1, ["asus Nexus 7", "motorola DROID RAZR HD", "samsung SAMSUNG-SGH-I337"]),
        (2, ["HTC HTC One"]));

    /// <summary>Quality by parts of the model's name. The last match wins.</summary>
    private static readonly (int Level, string[] Parts)[] _families =
    [
        (3, ["G011"]),
        (3, ["SM-G960", "SM-G965", "SM-N950", "SM-G950", "SM-G955", "SM-G930", "SM-G935", "SM-G920", "SM-G925", "SM-G928"]),
        (2, ["SM-G900"]),
        (1, ["samsung GT-I95"]),
        (2, ["samsung GT-I93"]),
        (2, ["Nexus 5X", "Bullhead", "H790", "H791"]),
        (3, ["Nexus 6P", "Angler", "H1511", "SM-G925T", "H1512"]),
    ];

    /// <summary>Returns the quality level of a device. The model takes precedence over the processor; unknown devices get the lowest
    /// level.</summary>
    public static int FindLevel(string processor, string model)
    {
        // Both lookups need the full name in the same case: "motorola DROID RAZR" gives 0, but
        // "motorola DROID RAZR HD" gives 1. A processor that isn't listed gives 0.
        var level = _models.GetValueOrDefault(model, _processors.GetValueOrDefault(processor));
        // Runs through to the end, so the order of the rows matters. A model containing "SM-G920"
        // with the processor "Mali-T760 MP6" starts at 2 and ends at 3.
        foreach (var family in _families)
        {
            if (Array.Exists(family.Parts, part => model.Contains(part, StringComparison.Ordinal)))
                level = family.Level;
        }
        return level;
    }

    /// <summary>
    /// A name may appear only once in a table, even at the same level: ToDictionary throws on a
    /// duplicate, and the class then fails to initialize.
    /// </summary>
    private static Dictionary<string, int> Table(params (int Level, string[] Names)[] rows) =>
        rows.SelectMany(static row => row.Names.Select(name => (name, row.Level)))
            .ToDictionary(static pair => pair.name, static pair => pair.Level, StringComparer.Ordinal);
}

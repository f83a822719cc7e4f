using Duskroll.Engine.Storage;

namespace Duskroll.Garage;

/// <summary>Adapts how often a player gets advice: more often after accepting it, less often after refusing. Stored on this device for each
/// player.</summary>
public sealed class AdviseCounter(UniqueId userPublicId)
{
    private const int MaxInARow = 2;
    private const int MaxRefusals = 4;

    private static Preferences Preferences => Host.Current.Get<Preferences>();

    /// <summary>Battles until the next advice.</summary>
    public int BattlesTillNextAdvise
    {
        get => Read("battlesTillNextAdvise", 1);
        set => Write(("battlesTillNextAdvise", value));
    }

    public int Interval => Read("suggestionInterval", 1);

    /// <summary>True after two refusals in a row or four in total: then only purchases are suggested.</summary>
    public bool GiveBuySuggestion => RefusalsInARoll >= MaxInARow || AccumulatedRefusedAdvises >= MaxRefusals;

    private int RefusalsInARoll => Read("zeroSumHistory", 0);

    private int AccumulatedRefusedAdvises => Read("refusalAccumulator", 0);

    public void RecordAdviceAccepted()
    {
        var interval = Math.Clamp(Interval - 3, 1, 10);
        Write(("zeroSumHistory", Math.Max(RefusalsInARoll - 1, 0)), ("suggestionInterval", interval), ("battlesTillNextAdvise", interval));
    }

    public void RecordAdviceRefused()
    {
        var interval = Math.Clamp(Math.Min(Interval * 2, Interval + 10), 3, 60);
        Write(
            ("refusalAccumulator", Math.Min(AccumulatedRefusedAdvises + 1, MaxRefusals)),
            ("zeroSumHistory", Math.Min(RefusalsInARoll + 1, MaxInARow)),
            ("suggestionInterval", interval), ("battlesTillNextAdvise", interval));
    }

    public void ResetRefusalRecords() => Write(("zeroSumHistory", 0), ("refusalAccumulator", 0));

    private string KeyOf(string name) => $"{userPublicId}-AdviseCounter.{name}";

    private int Read(string name, int otherwise) => Preferences.GetInt(KeyOf(name), otherwise);

    private void Write(params ReadOnlySpan<(string Name, int Value)> values)
    {
        foreach (var (name, value) in values)
            Preferences.Set(KeyOf(name), value);
    }
}

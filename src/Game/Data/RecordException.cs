namespace Duskroll.Data;

/// <summary>Thrown for invalid data files, with all errors: file, record, field and error.</summary>
public sealed class RecordException(IReadOnlyList<string> faults) : Exception(string.Join(Environment.NewLine, faults))
{
    [ForTests]
    public IReadOnlyList<string> Faults { get; } = faults;
}

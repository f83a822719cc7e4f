namespace Duskroll.Data;

/// <summary>What is wrong in the files of the content, one fault a line: file, record, field, fault.</summary>
public sealed class RecordException(IReadOnlyList<string> faults) : Exception(string.Join(Environment.NewLine, faults))
{
    [ForTests]
    public IReadOnlyList<string> Faults { get; } = faults;
}

namespace Duskroll.Data;

/// <summary>Location of a class's records below content/data: a folder, or a file without its extension.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class RecordFolderAttribute(string path) : Attribute
{
    public string Path { get; } = path;
}

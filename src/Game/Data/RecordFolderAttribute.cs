namespace Duskroll.Data;

/// <summary>Where a class of records lies below content/data: a folder, or a single file named without its ending.</summary>
[AttributeUsage(AttributeTargets.Class, Inherited = false)]
public sealed class RecordFolderAttribute(string path) : Attribute
{
    public string Path { get; } = path;
}

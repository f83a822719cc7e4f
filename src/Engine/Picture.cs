namespace Duskroll.Engine;

/// A picture of the content, known by its path below content/pictures and without its ending.
public sealed record Picture(string Path);

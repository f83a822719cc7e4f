namespace Duskroll.LocalServer.Storage;

/// <summary>Another server has the file.</summary>
public sealed class FileInUseException(string path, Exception inner)
    : IOException($"Another server, or a game with servers of its own, uses {path}", inner);

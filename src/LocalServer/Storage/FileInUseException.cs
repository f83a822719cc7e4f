namespace Duskroll.LocalServer.Storage;

/// <summary>Thrown when another server has the file open.</summary>
public sealed class FileInUseException(string path, Exception inner)
    : IOException($"Another server, or a game with servers of its own, uses {path}", inner);

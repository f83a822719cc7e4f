namespace Duskroll.Engine.Platform;

/// Keeps what was shared, and answers as told.
public sealed class ScriptedSharing : ISharing
{
    public bool Succeeds { get; set; } = true;

    public List<(string Title, string Text)> Shared { get; } = [];

    public void Share(string title, string text, Action<bool> ended)
    {
        Shared.Add((title, text));
        ended(Succeeds);
    }
}

namespace Duskroll.Ui;

/// <summary>The interface's small pictures, content/pictures/icons.</summary>
public static class Icons
{
    public static Picture Get(string name) => new($"icons/{name}") { PointsAhead = name is "next" or "back" or "send" };
}

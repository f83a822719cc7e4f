/*
 * Makes the picture for an icon name and sets PointsAhead for the three directional ones.
 */
namespace Duskroll.Ui;

/// <summary>Icons from content/pictures/icons.</summary>
public static class Icons
{
    public static Picture Get(string name) => new($"icons/{name}") { PointsAhead = name is "next" or "back" or "send" };
}

using Duskroll.Gallery.Windows;
using Duskroll.Ui;

namespace Duskroll.Gallery;

/// <summary>All pages by name: the gallery's own classes, and a default page for each window class that none of them shows.</summary>
public static class Pages
{
    private static readonly GalleryPage[] _written =
    [
        .. typeof(Pages).Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(GalleryPage)) && !type.IsAbstract && type.GetConstructor([]) != null)
            .Select(type => (GalleryPage)Activator.CreateInstance(type)!),
    ];

    public static IReadOnlyList<GalleryPage> All { get; } =
        [.. _written.Concat(MakeOthers()).OrderBy(page => page.Name, StringComparer.Ordinal)];

    /// <summary>Finds a page by its name or by that of the window it shows, otherwise the first whose name contains the text. Of a window's
    /// pages, the one that is called like it comes first: others show rarer cases.</summary>
    public static GalleryPage? Find(string name) =>
        All.FirstOrDefault(page => page.Name.Equals(name, StringComparison.OrdinalIgnoreCase))
        ?? All.Where(page => name.Equals(page.Window?.Name, StringComparison.OrdinalIgnoreCase))
            .MaxBy(page => page.Name.EndsWith(name, StringComparison.OrdinalIgnoreCase))
        ?? All.FirstOrDefault(page => page.Name.Contains(name, StringComparison.OrdinalIgnoreCase));

    /// <summary>Pages whose name contains the text, and those that show the window of this name.</summary>
    public static IReadOnlyList<GalleryPage> FindAll(string part) =>
        [.. All.Where(page => page.Name.Contains(part, StringComparison.Ordinal) || page.Window?.Name == part)];

    private static IEnumerable<GalleryPage> MakeOthers() =>
        typeof(Window).Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(Window)) && !type.IsAbstract && type.GetConstructor([]) != null)
            .Except(_written.Select(page => page.Window))
            .Select(type => new AnyWindowPage(type!));
}

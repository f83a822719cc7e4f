namespace Duskroll.Gallery;

/// All pages, by name.
public static class Pages
{
    public static IReadOnlyList<GalleryPage> All { get; } =
    [
        .. typeof(Pages).Assembly.GetTypes()
            .Where(type => type.IsSubclassOf(typeof(GalleryPage)) && !type.IsAbstract)
            .Select(type => (GalleryPage)Activator.CreateInstance(type)!)
            .OrderBy(page => page.Name, StringComparer.Ordinal),
    ];

    /// The page of this name, else the first whose name contains it.
    public static GalleryPage? Find(string name) =>
        All.FirstOrDefault(page => page.Name.Equals(name, StringComparison.OrdinalIgnoreCase))
        ?? All.FirstOrDefault(page => page.Name.Contains(name, StringComparison.OrdinalIgnoreCase));
}

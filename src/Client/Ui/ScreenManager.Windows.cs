using Duskroll.Ui.Unused;

namespace Duskroll.Ui;

// Creates the screens and windows of the menus on first use: from the template with their name, otherwise from their class.
public sealed partial class ScreenManager
{
    private readonly Dictionary<string, Component?> _made = [];

    public DescriptionPopUp DescriptionPopUp => Take<DescriptionPopUp>();

    public DownloadWindow DownloadBar => Take<DownloadWindow>();

    [Unused]
    public SkillListWindow SkillListPopup => Take<SkillListWindow>();

    /// <summary>The single instance of a window or screen.</summary>
    public T Take<T>() where T : Component, new() => (T)Take(typeof(T).Name, typeof(T))!;

    /// <summary>The instance with a class name, or null when there is no such class. For callers that can't reference the type.</summary>
    public Component? Take(string className) => Take(className, _classes.Value.GetValueOrDefault(className));

    /// <summary>Whether the window or screen with this class name is visible.</summary>
    public bool IsOpen(string className) => _made.GetValueOrDefault(className) is { } made && made.Exists() && made.ActiveInScene;

    private Component? Take(string name, Type? type)
    {
        if (_made.TryGetValue(name, out var made) && (made == null || made.Exists()))
            return made;
        made = Host.Get<Templates>().Find(name)?.Make().Get<Component>()
            ?? (type == null ? null : (Component)Activator.CreateInstance(type)!);
        if (made != null)
        {
            made.Name = name;
            if (made is Window)
                made.Object.Active = false;
            Object.AddChild(made.Object);
        }
        return _made[name] = made;
    }

    /// <summary>Window and screen types by class name.</summary>
    private static readonly Lazy<Dictionary<string, Type>> _classes = new(() => typeof(ScreenManager).Assembly.GetTypes()
        .Where(t => !t.IsAbstract && !t.IsGenericType && (t.IsSubclassOf(typeof(Window)) || t.IsSubclassOf(typeof(UIScreen)))
            && t.GetConstructor([]) != null)
        .GroupBy(t => t.Name)
        .ToDictionary(g => g.Key, g => g.First()));
}

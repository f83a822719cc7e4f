using Duskroll.Ui.Unused;

namespace Duskroll.Ui;

// The screens and windows of the menus. Each is made when somebody first asks for it: from the template of its name, else
// from its own class.
public sealed partial class ScreenManager
{
    private readonly Dictionary<string, Component?> _made = [];

    public DescriptionPopUp DescriptionPopUp => Take<DescriptionPopUp>();

    public DownloadWindow DownloadBar => Take<DownloadWindow>();

    [Unused]
    public SkillListWindow SkillListPopup => Take<SkillListWindow>();

    /// <summary>The menus' one window or screen of a class.</summary>
    public T Take<T>() where T : Component, new() => (T)Take(typeof(T).Name, typeof(T))!;

    /// <summary>The one of a name, or none while no part of the game brings it: for what is asked for from below.</summary>
    public Component? Take(string className) => Take(className, _classes.Value.GetValueOrDefault(className));

    /// <summary>Whether the one of a name can be seen now.</summary>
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

    /// <summary>The game's windows and screens by the names of their classes.</summary>
    private static readonly Lazy<Dictionary<string, Type>> _classes = new(() => typeof(ScreenManager).Assembly.GetTypes()
        .Where(t => !t.IsAbstract && !t.IsGenericType && (t.IsSubclassOf(typeof(Window)) || t.IsSubclassOf(typeof(UIScreen)))
            && t.GetConstructor([]) != null)
        .GroupBy(t => t.Name)
        .ToDictionary(g => g.Key, g => g.First()));
}

using System.Text;

namespace Duskroll.Ui.Unused;

public static class External
{
    /// <summary>Activates or deactivates an object if it exists and its visibility would change.</summary>
    public static void SetSafeActive(this SceneObject? target, bool active)
    {
        if (target.Exists() && target.ActiveInScene != active)
            target.Active = active;
    }

    /// <summary>Formats a dictionary for the log, one line per entry.</summary>
    public static string Dic2Str(IReadOnlyDictionary<string, object?>? parameters)
    {
        var text = new StringBuilder();
        foreach (var (key, value) in parameters ?? new Dictionary<string, object?>())
            text.Append(", ").Append(key).Append(": ").Append(value).Append('\n');
        return text.Append('.').ToString();
    }
}

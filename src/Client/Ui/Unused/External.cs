using System.Text;

namespace Duskroll.Ui.Unused;

public static class External
{
    /// <summary>Switches an object that is there, if that changes anything to be seen.</summary>
    public static void SetSafeActive(this SceneObject? target, bool active)
    {
        if (target.Exists() && target.ActiveInScene != active)
            target.Active = active;
    }

    /// <summary>A line for each entry, for the log.</summary>
    public static string Dic2Str(IReadOnlyDictionary<string, object?>? parameters)
    {
        var text = new StringBuilder();
        foreach (var (key, value) in parameters ?? new Dictionary<string, object?>())
            text.Append(", ").Append(key).Append(": ").Append(value).Append('\n');
        return text.Append('.').ToString();
    }
}

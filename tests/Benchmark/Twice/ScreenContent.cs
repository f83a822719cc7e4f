using Duskroll.Engine.Interface;

namespace Duskroll.Benchmark.Twice;

/// <summary>Describes what a game shows, one line for each visible widget, to compare two games that should show the same.</summary>
internal static class ScreenContent
{
    /// <summary>Less than this can't be seen.</summary>
    private const float LeastAlpha = 0.02f;

    /// <summary>Adds the widgets below an object to the lines, with the types of all widgets around them. Skips those that are left out,
    /// with all that is in them.</summary>
    public static void Add(SceneObject item, List<string> lines, Predicate<Widget> isLeftOut, string path = "")
    {
        if (!item.ActiveInScene)
            return;
        foreach (var widget in item.Components.OfType<Widget>())
        {
            if (widget.Alpha < LeastAlpha || widget.Scale == 0 || isLeftOut(widget))
                return;
            path += "/" + widget.GetType().Name;
            if (Describe(widget) is { } content)
                lines.Add($"{path} {content}");
        }
        foreach (var child in item.Children)
            Add(child, lines, isLeftOut, path);
    }

    /// <summary>Returns the lines that only one of two games shows, marked with its name.</summary>
    public static List<string> Compare(string name, IEnumerable<string> lines, string otherName, IEnumerable<string> others)
    {
        var left = others.ToList();
        var only = lines.Where(line => !left.Remove(line)).ToList();
        return [.. only.Select(line => $"{name}: {line}"), .. left.Select(line => $"{otherName}: {line}")];
    }

    private static string? Describe(Widget widget) => widget switch
    {
        Label { Text: "" } => null,
        Label label => $"'{label.Text}' {label.Color}",
        Image image => $"{image.Picture?.Path ?? "no picture"} {image.Color}, filled {image.FillAmount:F1}",
        Gauge gauge => $"{gauge.Value:F1} {gauge.Color}",
        Control control => control.Placement.IsInteractable ? "can be pressed" : "can't be pressed",
        // Containers of the toolkit are only there for their content.
        _ => widget.GetType().Namespace == typeof(Widget).Namespace ? null : "",
    };
}

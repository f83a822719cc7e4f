/*
 * Blanks sensitive values in a copy of a JSON tree and returns the copy as text. Text clones the
 * tree, and Hide walks it recursively through arrays and objects.
 */
using System.Text.Json.Nodes;

namespace Duskroll.Server;

/// <summary>Removes tokens and private ids from JSON that is logged or reported.</summary>
internal static class Secrets
{
    private const string Blank = "…";

    /// <summary>
    /// Names are compared exactly, including case. A new secret field has to be listed here to be
    /// hidden.
    /// </summary>
    private static readonly HashSet<string> _keys =
    [
        "accessToken", "userId", "uid", "fbToken", "appleToken", "gamecenterToken", "googleplayToken", "cdkey",
    ];

    /// <summary>Returns the JSON text with secrets replaced.</summary>
    public static string Text(JsonNode value)
    {
        // Hide changes the tree in place; without the copy the caller would lose the real values.
        var copy = value.DeepClone();
        Hide(copy);
        return Json.Text(copy);
    }

    private static void Hide(JsonNode? value)
    {
        if (value is JsonArray list)
        {
            foreach (var item in list)
                Hide(item);
        }
        else if (value is JsonObject item)
        {
            // The list is a snapshot, because the object is changed during the loop. For example,
            // {"uid":"7","a":[{"cdkey":"x"}]} becomes {"uid":"…","a":[{"cdkey":"…"}]}.
            foreach (var (key, inner) in item.ToList())
            {
                // A listed key loses its whole value, even an object or array, so there is no need
                // to descend into it.
                if (_keys.Contains(key))
                    item[key] = Blank;
                else
                    Hide(inner);
            }
        }
    }
}

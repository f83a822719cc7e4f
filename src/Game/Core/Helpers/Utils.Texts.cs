/*
 * Shortens texts and turns empty ones into null; Truncate cuts "abcdef" at 4 to "abcd" and passes
 * null through.
 */
using System.Diagnostics.CodeAnalysis;

namespace Duskroll.Core.Helpers;

public static partial class Utils
{
    [return: NotNullIfNotNull(nameof(text))]
    public static string? Truncate(string? text, int maxLength) => text?.Length > maxLength ? text[..maxLength] : text;

    [Unused]
    public static string? NullIfEmpty(string? text) => string.IsNullOrEmpty(text) ? null : text;
}

namespace Duskroll.Engine.Text;

/// <summary>A line of a laid-out text: its letters, those without the white space at its end and their width, and how far
/// down it starts.</summary>
internal readonly record struct TextLine(int Start, int End, int VisibleEnd, float Width, float Top, float Height);

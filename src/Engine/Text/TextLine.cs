namespace Duskroll.Engine.Text;

/// <summary>A line of a text layout. <c>VisibleEnd</c> and <c>Width</c> exclude white space at its end; <c>Top</c> is the distance from the
/// top of the text.</summary>
internal readonly record struct TextLine(int Start, int End, int VisibleEnd, float Width, float Top, float Height);

namespace Duskroll.Engine.Text;

/// <summary>Horizontal alignment of lines.</summary>
public enum TextAlign { Left, Centre, Right }

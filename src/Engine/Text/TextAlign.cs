namespace Duskroll.Engine.Text;

/// <summary>Where the lines lie in the width that there is.</summary>
public enum TextAlign { Left, Centre, Right }

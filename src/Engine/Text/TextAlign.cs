namespace Duskroll.Engine.Text;

/// Where the lines lie in the width that there is.
public enum TextAlign { Left, Centre, Right }

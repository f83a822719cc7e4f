namespace Duskroll.Engine.Interface;

/// <summary>What can be written into an input field.</summary>
public enum InputKind { Text, Number, Password }

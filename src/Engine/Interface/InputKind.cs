namespace Duskroll.Engine.Interface;

/// What can be written into an input field.
public enum InputKind { Text, Number, Password }

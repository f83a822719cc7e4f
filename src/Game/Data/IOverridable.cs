namespace Duskroll.Data;

/// <summary>Marks what the server's configuration may change. Its setters put the server's value over the built-in one.</summary>
public interface IOverridable;

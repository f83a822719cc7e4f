namespace Duskroll.Data;

/// Marks what the server's configuration may change. Its setters put the server's value over the built-in one.
public interface IOverridable;

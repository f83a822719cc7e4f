namespace Duskroll.Data;

/// Marks what the server's configuration may change. Its setters write an override beside the stored value.
public interface IOverridable;

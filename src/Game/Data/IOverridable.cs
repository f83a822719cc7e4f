namespace Duskroll.Data;

/// <summary>Marks records that the server's configuration may override.</summary>
public interface IOverridable;

/*
 * Shares nothing and reports false before Share returns.
 */
namespace Duskroll.Engine.Platform;

public sealed class NoSharing : ISharing
{
    public void Share(string title, string text, Action<bool> ended) => ended(false);
}

namespace Duskroll.Engine.Platform;

public sealed class NoSignIn : ISignIn
{
    public bool IsAvailable(string provider) => false;

    public void SignIn(string provider, Action<ISignIn.Account?> ended) => ended(null);

    public void SignOut(string provider)
    {
    }
}

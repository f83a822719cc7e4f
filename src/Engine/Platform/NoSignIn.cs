/*
 * Acts as a sign-in service without providers: lookups find no account, and requests are answered
 * within the call.
 */
namespace Duskroll.Engine.Platform;

public sealed class NoSignIn : ISignIn
{
    public event Action<string>? Revoked
    {
        // Handlers are dropped, not stored, as there is no sign-in here that could be revoked.
        add
        {
        }
        remove
        {
        }
    }

    public bool IsAvailable(string provider) => false;

    public ISignIn.Account? Find(string provider) => null;

    public void SignIn(string provider, bool isSilent, Action<ISignIn.Answer> ended) => ended(new(null, "There is no such provider"));

    public void SignOut(string provider)
    {
    }

    public void RequestToken(string provider, Action<string> ended) => ended("");

    public void Ask(string provider, string question, Action<string?> ended) => ended(null);
}

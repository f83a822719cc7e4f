namespace Duskroll.Server;

/// <summary>The services outside whose sign-ins lead to an account, as the device and the account server know them.</summary>
public static class SignInServices
{
    public const string Facebook = "facebook";
    public const string Apple = "apple";
    public const string GameCenter = "gamecenter";
    public const string Google = "googleplay";
}

namespace Duskroll.Server;

/// <summary>Names of the external sign-in services, as device and account server use them.</summary>
public static class SignInServices
{
    public const string Facebook = "facebook";
    public const string Apple = "apple";
    public const string GameCenter = "gamecenter";
    public const string Google = "googleplay";
}

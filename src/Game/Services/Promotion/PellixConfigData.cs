namespace Duskroll.Services.Promotion;

/// Another game that players are told of.
public sealed class PellixConfigData
{
    public string icon = "";
    public string url = "";
    public string name = "";
}

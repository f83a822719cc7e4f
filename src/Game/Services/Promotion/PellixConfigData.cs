namespace Duskroll.Services.Promotion;

/// <summary>Another game that players are told of.</summary>
public sealed class PellixConfigData
{
    public string icon = "";
    public string url = "";
    public string name = "";
}

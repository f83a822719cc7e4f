/*
 * Holds one entry of the recommendation list, filled from its JSON.
 */
namespace Duskroll.Services.Promotion;

/// <summary>A recommended game.</summary>
public sealed class PellixConfigData
{
    public string icon = "";
    public string url = "";
    public string name = "";
}

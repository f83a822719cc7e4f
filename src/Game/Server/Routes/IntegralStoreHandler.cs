namespace Duskroll.Server.Routes;

/// <summary>Routes for the shop that takes tokens.</summary>
public static class IntegralStoreHandler
{
    public const string GetMetadata = "metagame.integralStoreHandler.getMetadata";
    public const string ExchangeToken = "metagame.integralStoreHandler.exchangeToken";
}

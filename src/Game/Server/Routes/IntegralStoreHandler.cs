namespace Duskroll.Server.Routes;

/// The shop that takes tokens.
public static class IntegralStoreHandler
{
    public const string GetMetadata = "metagame.integralStoreHandler.getMetadata";
    public const string ExchangeToken = "metagame.integralStoreHandler.exchangeToken";
}

using System.Collections;
using System.Collections.ObjectModel;
using Duskroll.Core.Assets;
using Duskroll.Crates;
using Duskroll.Data;
using Duskroll.Garage;
using Duskroll.Players.Records;
using Duskroll.Server;
using Duskroll.Shop;

namespace Duskroll.Offers;

/// <summary>The offers that the server defines while the game runs, by their ids. Others only read them.</summary>
public sealed class RemoteOffersManager() : ReadOnlyDictionary<UniqueId, RemoteOfferData>(new Dictionary<UniqueId, RemoteOfferData>())
{
    private Func<UniqueId, RemoteOffer, RemoteOfferData>? _create;

    /// <summary>There are others now.</summary>
    public event Action? OffersRefreshed;

    /// <summary>The functions find what the server's records name.</summary>
    public void Initialize(
        Func<string?, IapId?> iapIdMap, Func<UniqueId, TankData?> tankMap, Func<UniqueId, TankDecalData?> decalMap,
        Func<UniqueId, TankPatternData?> patternMap, Func<UniqueId, ChestData?> chestMap, int maxEnergyPayingPlayer)
    {
        _create = (id, offer) => offer.Create(id, iapIdMap, tankMap, decalMap, patternMap, chestMap, maxEnergyPayingPlayer);
        Dictionary.Clear();
    }

    /// <summary>No such offers are run yet, so the server isn't asked for any.</summary>
    public void RefreshOffers()
    {
    }

    /// <summary>Asks the server which offers there are, and for the catalogue that holds their art.</summary>
    [Unused]
    public IEnumerator RefreshOffersTask()
    {
        Dictionary.Clear();
        using var query = App.GetMetagameHandlerClient().GetActiveRemoteOffers();
        yield return query;
        if (query.IsFaulted || query.Result is not { assetsDataId: { } catalogue } reply)
        {
            if (query.Exception is { } error)
                Log.Warning($"The server tells no offers: {error.Message}");
            yield break;
        }
        using var art = AssetManager.LoadAssetsDataTask(new(catalogue.hash, catalogue.crc));
        yield return art;
        if (art.IsFaulted)
        {
            Log.Warning($"Failed to download remote offers assetsdata: {art.Exception!.Message}");
            yield break;
        }
        Take(reply.offers ?? []);
    }

    /// <summary>These are the offers from now on. Their buttons are fetched before somebody needs them.</summary>
    [ForTests]
    public void Take(Dictionary<UniqueId, RemoteOffer> offers)
    {
        Dictionary.Clear();
        foreach (var (id, record) in offers)
        {
            var offer = _create!(id, record);
            Dictionary[id] = offer;
            AssetManager.QueueBackgroundDownload(offer.AssetsToDownload);
        }
        OffersRefreshed?.Invoke();
    }

    /// <summary>The player looks at it.</summary>
    public void NotifySawRemoteOffer(RemoteOfferData.Item item)
    {
        item.Views++;
        App.GetMetagameHandlerClient().SawRemoteOffer(item.UniqueId);
    }
}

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

/// <summary>Offers defined by the server at run time, by id.</summary>
public sealed class RemoteOffersManager() : ReadOnlyDictionary<UniqueId, RemoteOfferData>(new Dictionary<UniqueId, RemoteOfferData>())
{
    private Func<UniqueId, RemoteOffer, RemoteOfferData>? _create;

    /// <summary>Raised when the offers have changed.</summary>
    public event Action? OffersRefreshed;

    /// <summary>Sets the functions that resolve ids in the server's records.</summary>
    public void Initialize(
        Func<string?, IapId?> iapIdMap, Func<UniqueId, TankData?> tankMap, Func<UniqueId, TankDecalData?> decalMap,
        Func<UniqueId, TankPatternData?> patternMap, Func<UniqueId, ChestData?> chestMap, int maxEnergyPayingPlayer)
    {
        _create = (id, offer) => offer.Create(id, iapIdMap, tankMap, decalMap, patternMap, chestMap, maxEnergyPayingPlayer);
        Dictionary.Clear();
    }

    /// <summary>Does nothing yet: the server has no such offers.</summary>
    public void RefreshOffers()
    {
    }

    /// <summary>Fetches the offers, and the catalogue with their pictures.</summary>
    [Unused]
    public IEnumerator RefreshOffersTask()
    {
        Dictionary.Clear();
        using var query = App.GetMetagameHandlerClient().GetActiveRemoteOffers();
        yield return query;
        if (query.IsFaulted || query.Result is not { assetsDataId: { } catalogue } reply)
        {
            if (query.Exception is { } error)
                Log.Warning($"Loading remote offers failed: {error.Message}");
            yield break;
        }
        using var art = AssetManager.LoadAssetsDataTask(new(catalogue.hash, catalogue.crc));
        yield return art;
        if (art.IsFaulted)
        {
            Log.Warning($"Failed to download remote offers assetsdata: {art.Exception!.Message}");
            yield break;
        }
        Replace(reply.offers ?? []);
    }

    /// <summary>Replaces all offers and starts to download their pictures.</summary>
    [ForTests]
    public void Replace(Dictionary<UniqueId, RemoteOffer> offers)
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

    /// <summary>Counts a view of the offer.</summary>
    public void NotifySawRemoteOffer(RemoteOfferData.Item item)
    {
        item.Views++;
        App.GetMetagameHandlerClient().SawRemoteOffer(item.UniqueId);
    }
}

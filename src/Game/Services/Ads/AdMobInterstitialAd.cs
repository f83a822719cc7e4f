/*
 * Fixes the kind and keyword for interstitials; AdMobAd does the rest.
 */
using Duskroll.Engine.Platform;

namespace Duskroll.Services.Ads;

public sealed class AdMobInterstitialAd(string adUnitId) : AdMobAd(adUnitId, IAds.AdKind.Interstitial, "admob-interstitial-ad");

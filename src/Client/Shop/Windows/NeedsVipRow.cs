using Duskroll.Engine.Interface;
using Duskroll.Ui.Widgets;

namespace Duskroll.Shop.Windows;

/// <summary>Tells that this is for VIPs, and leads to where one becomes one.</summary>
public sealed class NeedsVipRow() : InfoRow(
    Texts.NeedsVip, "", new SmallButton(Texts.GetVip, Look.Premium) { Clicked = static () => Host.Current.Get<Wallet>().GetVip?.Invoke() });

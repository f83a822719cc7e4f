using Duskroll.Data;
using Duskroll.Engine.Platform;
using Duskroll.Ui;

namespace Duskroll.Shop.Windows;

/// <summary>Simulates the payment page of a store that takes no money.</summary>
public static class TrialStorePage
{
    public static void Show(ScriptedBilling.Product product, Action<bool> answer)
    {
        var (isAnswered, words) = (false, App.CommonLocalizedTexts.ProccessingKeys.Processing);
        // Hides the progress message, which would cover the page.
        Processing.Current.Hide();
        var title = GameData.Current.Packs.First(
            pack => pack.BaseStoreInfo.IapId?.ToString() == product.Id || pack.VipStoreInfo.IapId?.ToString() == product.Id).OriginalTitle;
        var pay = new PopUpButtonData(PopUpButtonData.StyleType.OK, () => End(true), new PopUpStaticLabel(product.Price));
        StoreClerk.ShowUntilEnd(PopUp.Build().WithConfirmation(title, Texts.NoMoneyTaken, pay, () => End(false)), () => End(false));

        // Only the first answer counts.
        void End(bool isPaid)
        {
            if (isAnswered)
                return;
            isAnswered = true;
            Processing.Current.Show(words);
            answer(isPaid);
        }
    }
}

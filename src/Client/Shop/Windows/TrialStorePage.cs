using System.Collections;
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
        var page = PopUp.Build().WithConfirmation(title, Texts.NoMoneyTaken, pay, () => End(false));
        page.Show();
        App.Instance.StartRoutine(AwaitEnd());

        // A battle that begins takes the page away without closing it.
        IEnumerator AwaitEnd()
        {
            yield return Wait.While(() => page.PopUp.Exists() && page.PopUp.Active);
            End(false);
        }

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

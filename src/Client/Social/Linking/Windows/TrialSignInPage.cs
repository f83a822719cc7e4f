/*
 * Asks for consent in a pop-up and hands the result to a callback. "No" and the close button
 * answer null, "No e-mail" answers a copy of the account with an empty address, and "Yes" answers
 * the account unchanged.
 */
using Duskroll.Engine.Platform;
using Duskroll.Ui;

namespace Duskroll.Social.Linking.Windows;

/// <summary>Simulates the consent page of an external sign-in service, for trials.</summary>
public static class TrialSignInPage
{
    public static void Ask(string service, ISignIn.Account account, Action<ISignIn.Account?> answer)
    {
        PopUpButtonData Button(string text, ISignIn.Account? allowed) =>
            new(PopUpButtonData.StyleType.OK, () => answer(allowed), new PopUpStaticLabel(text));
        // Background clicks are off, so a stray click can't dismiss the page without an answer.
        PopUp.Build()
            .WithTitle(new PopUpStaticLabel($"{service} (a trial)"))
            .WithContent(new PopUpStaticLabel($"Duskroll wants to know who you are. You are signed in as {account.Name}, {account.Email}."))
            .WithCloseButton(new PopUpButtonData(PopUpButtonData.StyleType.CANCEL, () => answer(null)))
            .WithAllowBackgroundClick(false)
            .WithButtons(Button("No", null), Button("No e-mail", account with { Email = "" }), Button("Yes", account))
            .Show();
    }
}

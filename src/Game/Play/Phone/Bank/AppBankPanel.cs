/*
 * Lets the player enter an amount and sends it to the server as a transfer in the chosen
 * direction. The text field is the single way in: the preset buttons, the maximum button and the
 * reset after a transfer write text into it, and its change event makes Read set money. Source and
 * Target follow from isWithDrawal, so switching the direction also changes which balance limits
 * the amount. ShowAmount brings the confirm button and the marked preset in line with this state
 * and must run after it changes.
 */
using System.Globalization;
using Engine.Interface;
using Veyra.Config;
using Veyra.Protocol;
using static Veyra.Config.ConfigEnum;

namespace Veyra.Play.Phone.Bank;

/// <summary>Transfers money between the player's cash and bank account. All amounts are in hundredths of a yuan.</summary>
public sealed class AppBankPanel : UIPanel<AppBankView>
{
    const int Whole = 100;

    readonly List<ChooseAmountWidget> amounts = [];
    bool isWithDrawal = true, isSending;
    long money;

    MoneyType Source => isWithDrawal ? MoneyType.BankDeposit : MoneyType.Cash;

    MoneyType Target => isWithDrawal ? MoneyType.Cash : MoneyType.BankDeposit;

    /// <summary>Returns to the phone, from which the bank was opened.</summary>
    public override bool GoBack()
    {
        // Closing goes on in the background, because the result must be returned at once. The
        // phone is taken out after the panel has closed, and if it may be opened at that time.
        Return().Forget();
        return true;

        async Task Return()
        {
            await UIManager.Close(this);
            if (MuiPhoneTool.CanOpen)
                await MuiPhoneTool.TryOpenPhone();
        }
    }

    protected override async Task OnOpen()
    {
        TakeInput<CommonUiMode>();
        View.backButton.onClick = View.themeButton.onClick = () => GoBack();
        View.withDrawalButton.onClick = () => Choose(isOut: true);
        View.depositButton.onClick = () => Choose(isOut: false);
        View.maxNumberButton.onClick = () => Write(MoneyManager.GetMoney(Source));
        View.confirmButton.onClick = () => Confirm().Forget();
        View.accountTextField.On<ValueChangedEvent<string>>(e => Read(e.New));
        Listen(InventoryEvents.UpdateCurrencyAmount, ShowBalance);
        await UIManager.PreloadWidget<ChooseAmountWidget>();
        // The panel may have been closed during the preload, and then there is no view to fill.
        if (!HasView)
            return;
        if (ConfigLoader.ClientSetting is { } setting)
            foreach (var amount in new long[]
                { setting.bankDepositNumberA, setting.bankDepositNumberB, setting.bankDepositNumberC, setting.bankDepositNumberD })
                if (UIManager.CreateWidgetSync<ChooseAmountWidget>() is { } widget)
                {
                    // The settings hold whole yuan, so 500 becomes 50000 here.
                    widget.SetInfo(amount * Whole, Write);
                    amounts.Add(widget);
                    View.chooseAmountListGridView.AddElement(widget.RootElement!);
                }
        ShowBalance();
        Choose(isOut: true);
    }

    protected override void OnClear() => MuiUtil.ClearWidgets(amounts);

    void ShowBalance()
    {
        View.amountNumberLabel.text = Prices.Show(MoneyManager.GetMoney(MoneyType.BankDeposit));
        View.balanceTitleLabel.text = Phrase.Of("身上有{0}", Prices.Show(MoneyManager.GetMoney(MoneyType.Cash)));
    }

    /// <summary>Switches between withdrawals and deposits. The entered amount is kept.</summary>
    void Choose(bool isOut)
    {
        isWithDrawal = isOut;
        View.withDrawalButton.SetSelectedClass(isOut);
        View.depositButton.SetSelectedClass(!isOut);
        View.accountTextField.Pholder = isOut ? "#取多少" : "#存多少";
        ShowAmount();
    }

    /// <summary>
    /// Writes hundredths as yuan in the format that Read parses: 1250 gives "12.5", 1200 gives
    /// "12", and 0 empties the field. It doesn't set money itself but relies on the field's change
    /// event.
    /// </summary>
    void Write(long amount) =>
        View.accountTextField.Value = amount == 0 ? "" : (amount / (decimal)Whole).ToString("0.##", CultureInfo.InvariantCulture);

    /// <summary>
    /// Reads the entered amount. Only digits and a decimal point with up to two decimals are accepted. The amount is limited to the
    /// available money.
    /// </summary>
    void Read(string text)
    {
        var known = string.Concat(text.Where(static letter => char.IsAsciiDigit(letter) || letter == '.'));
        var point = known.IndexOf('.');
        if (point >= 0)
        {
            // Later points are dropped and the decimals cut, not rounded: "1.2.3" becomes "1.23"
            // and "12.345" becomes "12.34".
            var decimals = known[(point + 1)..].Replace(".", "");
            known = known[..(point + 1)] + decimals[..Math.Min(2, decimals.Length)];
        }
        var most = MoneyManager.GetMoney(Source);
        // An empty text or a lone point can't be parsed and leaves 0, which disables the confirm
        // button.
        decimal.TryParse(known, NumberStyles.AllowDecimalPoint, CultureInfo.InvariantCulture, out var whole);
        var isTooMuch = whole > most / (decimal)Whole;
        // The comparison comes before the cast, so that the product can't exceed the balance and
        // fits into a long. 12.34 gives 1234.
        money = isTooMuch ? most : (long)(whole * Whole);
        if (isTooMuch)
            Write(most);
        else if (known != text)
            View.accountTextField.Value = known;
        ShowAmount();
    }

    void ShowAmount()
    {
        // The balance is checked again because the amount is kept when the direction changes: 50
        // yuan may be covered by the account but not by the cash.
        View.confirmButton.IsEnabled = money > 0 && money <= MoneyManager.GetMoney(Source) && !isSending;
        foreach (var amount in amounts)
            amount.ToggleSelectedStyle(amount.Amount == money);
    }

    /// <summary>Sends the transfer. Only one is possible at a time. If it fails, the entered amount is kept.</summary>
    async Task Confirm()
    {
        if (isSending || money == 0)
            return;
        // The player can change the amount or the direction while the answer is awaited, so the
        // message uses these copies.
        var (amount, isOut) = (money, isWithDrawal);
        isSending = true;
        ShowAmount();
        var answer = await NetCmd.TranslateMoneyType(new TranslateMoneyTypeReq
            { SourceMoneyType = (int)Source, TargetMoneyType = (int)Target, Quantity = amount });
        // Reset before the check for the view, so that the early return can't leave the panel
        // locked.
        isSending = false;
        if (!HasView)
            return;
        if (answer.IsOk())
        {
            AudioManager.PlayPurchaseSound();
            MuiUtil.ShowNotification(Phrase.Of(isOut ? "已取款{0}" : "已存款{0}", Prices.Show(amount)), true);
            Write(0);
        }
        ShowAmount();
    }
}

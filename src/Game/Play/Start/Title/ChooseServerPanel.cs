using Engine.Interface;

namespace Veyra.Play.Start;

/// <summary>Lets the player choose the server, and developers another account. Both are saved at once.</summary>
public sealed class ChooseServerPanel : UIPanel<ChooseServerView>
{
    /// <summary>Closes an open dropdown list first, and the panel only if there is none.</summary>
    public override bool GoBack() => MDropdown.CloseOpen() || base.GoBack();

    protected override Task OnOpen()
    {
        View.serverDropdown.SetOptionList(ServerList.ServerInfosList, ServerList.ServerIndex);
        View.serverDropdown.onChange += ServerList.SetIndex;
        View.accountTextField.Value = StoreAccount.Name;
        View.accountTextField.On<ValueChangedEvent<string>>(static change => StoreAccount.Name = change.New);
        View.continueButton.onClick = View.closeButton.onClick = () => UIManager.Close(this).Forget();
        return Task.CompletedTask;
    }

    protected override void OnClose() => View.serverDropdown.Dispose();
}

using Engine.Interface;

namespace Veyra.Play.Start;

/// On which server he plays, and as whom. Both are kept as they are chosen.
public sealed class ChooseServerPanel : UIPanel<ChooseServerView>
{
    /// An open list closes first.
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

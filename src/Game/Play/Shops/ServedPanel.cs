namespace Veyra.Play.Shops;

/// A full screen on which the player is served, with a way back and his money at the top. Whatever ends it, he has all back.
public abstract class ServedPanel<TView> : UIPanel<TView> where TView : UIView, new()
{
    /// Null until he is served.
    protected ShopVisit? Visit { get; private set; }

    /// False when he is served already, or isn't there.
    protected bool Begin(string title)
    {
        if (Visit != null || PlayerManager.Controller.Alive() is not { } player)
            return false;
        Visit = new ShopVisit(player, () =>
        {
            if (isOpen)
                Leave();
        });
        MuiUtil.ShowBackButton(title, () => GoBack());
        UIManager.Open<CashPanel>().Forget();
        return true;
    }

    protected override void OnClose()
    {
        Visit?.End();
        MuiUtil.HideBackButton();
        UIManager.Close(PanelEnum.Cash).Forget();
    }

    protected void Leave() => UIManager.Close(this).Forget();
}

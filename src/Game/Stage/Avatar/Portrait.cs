using Engine.Drawing;
using Engine.Interface;

namespace Veyra.Stage.Avatar;

/// <summary>Shows the portrait of a player in an element, and replaces it when a newer one has been taken.</summary>
public sealed class Portrait : IDisposable
{
    readonly EventListener events = new();
    readonly Element image;
    ulong account;
    Texture? picture;
    bool isDisposed;

    public Portrait(Element image)
    {
        this.image = image;
        events.Listen(AvatarEvents.HeadIconTaken, taken =>
        {
            if (taken == account)
                Load().Forget();
        });
    }

    /// <summary>Shows the last portrait of the account, and has a new one taken if its player is near and looks different.</summary>
    public void Show(ulong account)
    {
        if (account == this.account)
            return;
        if (picture != null)
            image.Style.BackgroundImage = null;
        picture?.Dispose();
        picture = null;
        var near = account == DataManager.Player?.BaseInfo?.Id ? DataManager.Player
            : DataManager.QueryDataByAccountId(account, out var other) ? other : null;
        if (near?.BaseInfo is { } info)
            Show(account, info.PartList.Values.Select(static part => part.ItemId));
        else
        {
            this.account = account;
            Load().Forget();
        }
    }

    /// <summary>Shows the last portrait of the account. Has a new one taken if the appearance, a list of part IDs, has changed.</summary>
    public void Show(ulong account, IEnumerable<int> look)
    {
        this.account = account;
        Load().Forget();
        AvatarManager.TryTakeAvatar(account, look);
    }

    public void Dispose()
    {
        isDisposed = true;
        events.StopListening();
        picture?.Dispose();
    }

    async Task Load()
    {
        var whose = account;
        if (await AvatarManager.GetAvatar(whose) is not { } latest)
            return;
        if (isDisposed || whose != account)
        {
            latest.Dispose();
            return;
        }
        image.Style.BackgroundImage = new TexturePicture(latest);
        picture?.Dispose();
        picture = latest;
    }
}

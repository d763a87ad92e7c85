/*
 * Fetches the follow list and hands it to StoreSocialData, which replaces everything it held; Bind
 * must come first, because _data is null until then.
 */
using Veyra.MLogRuntime;
using Veyra.NetModule;

namespace Veyra.Gameplay.Modules.UI;

public sealed class StoreSocialOperation : StoreOperation<StoreSocialData>
{
    /// Without an answer the list stays as it was.
    public async Task GetFollowList()
    {
        var result = await NetCmd.GetFollowList(new NullReq());
        if (result.IsOk())
            _data.UpdateFollowList(result.Data.FollowList);
        else
            MLog.Error?.Log(LogModule.UI + " StoreSocialOperation GetFollowList Get follow list failed, error: " + result.Error.msg);
    }
}

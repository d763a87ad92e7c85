/*
 * Lets an account follow others and lists them. Follow and Unfollow change the store first and
 * then describe what it holds, so the client learns the outcome from the answer.
 */
using Veyra.NetModule;
using Veyra.Server.Accounts;

namespace Veyra.Server.World;

sealed partial class Session
{
    PbObj Follow(FollowReq request)
    {
        // A full list is no error: nothing is added, and the answer has IsFull true and IsFollow
        // false, unless the account was followed already.
        if (server.Follows.Of(account).Count < FollowStore.Most)
            server.Follows.Add(account, request.AccountId);
        return AnswerFollow(request);
    }

    PbObj Unfollow(FollowReq request)
    {
        server.Follows.Remove(account, request.AccountId);
        return AnswerFollow(request);
    }

    FollowRes AnswerFollow(FollowReq request)
    {
        var all = server.Follows.Of(account);
        return new FollowRes { IsFollow = all.Contains(request.AccountId), IsFull = all.Count >= FollowStore.Most };
    }

    GetFollowListRes ListFollows()
    {
        var answer = new GetFollowListRes();
        // Followed accounts without a current role are left out, so FollowCount may be less than
        // the number stored.
        foreach (var followed in server.Follows.Of(account))
            if (server.Roles.Current(followed) is { } other)
                answer.FollowList.Add(new ScenePlayerProto
                {
                    UserBase = new UserBaseProto { AccountId = followed, RoleId = other.Id, RoleName = other.Name, Gender = other.Gender },
                    PlayerLocationState = server.Online.ContainsKey(followed) ? PlayerLocationState.Location : PlayerLocationState.Offline, RoleLevel = 1,
                });
        answer.FollowCount = (ulong)answer.FollowList.Count;
        return answer;
    }
}

using System.Globalization;
using System.Numerics;
using Engine;
using Engine.Physics;
using Veyra.Framework.Manager;
using Veyra.Gameplay.Config;
using Veyra.Gameplay.Flow;
using Veyra.Gameplay.Modules.BigWorld;
using Veyra.Gameplay.Modules.UI;
using Veyra.NetModule;
using SceneObject = Engine.SceneObject;

namespace Veyra.Gameplay.Lib;

/// What many features need: prices, grounds, colliders made on the way.
public static class GlobalFunction
{
    /// Prices in the tables are hundredths.
    const int Whole = 100;

    /// The probe starts a little above, so that it also finds the ground he stands on.
    const float ProbeLift = 0.01f;

    public static readonly int GroundLayerMask = Layers.Mask("Default", "Grounds", "SmallBuildings", "Bricks");

    /// The parent itself when it has the name or none is given; else the first below it, depth first.
    public static Transform? TraverseChildren(Transform parent, string? targetName) =>
        string.IsNullOrEmpty(targetName) ? parent : parent.FindDeep(targetName);

    public static string GetShopGoodSumCostNumString(int shopGoodId, int count) => InWhole(SumCost(shopGoodId, count));

    public static long GetShopGoodSumCostNum(int shopGoodId, int count) => SumCost(shopGoodId, count) / Whole;

    public static int GetCostByCostId(int costId) => (int)(Amount(costId) / Whole);

    public static string GetMoneyByCostId(int costId) => InWhole(Amount(costId));

    public static string? GetStringByServerErrorCode(int errorCode) => ConfigLoader.ErrorCodeMap.GetValueOrDefault(errorCode)?.text;

    public static void CreateCollider(SceneObject parent, Vector3 localPos, Vector3 localRot, int collisionType, float size, bool isTrigger)
    {
        var made = new SceneObject("collider", parent.Transform);
        made.Transform.LocalPosition = localPos;
        made.Transform.LocalAngles = localRot;
        AddCollider(made, collisionType, size, isTrigger);
    }

    /// 1 is a box, 2 a ball; others are none.
    public static void AddCollider(SceneObject target, int collisionType, float size, bool isTrigger)
    {
        if (collisionType == 1)
            Add<BoxCollider>().Size = new Vector3(size);
        else if (collisionType == 2)
            Add<SphereCollider>().Radius = size;

        T Add<T>() where T : Collider, new()
        {
            var collider = target.Add<T>();
            collider.IsTrigger = isTrigger;
            return collider;
        }
    }

    /// The ground within so many metres below. Where there is none, the place at the reference's height, and false.
    public static bool GetValidGround(Vector3 originPos, out Vector3 groundPos, Vector3 refPos, float radius)
    {
        var isFound = PhysicsWorld.Ray(originPos + Vector3.UnitY * ProbeLift, -Vector3.UnitY, out var hit, radius, GroundLayerMask);
        groundPos = isFound ? hit.Point : originPos with { Y = refPos.Y };
        return isFound;
    }

    /// Fits a standing body's capsule to its bones.
    public static void SetAvatarColliderSize(Transform avatar, float offest)
    {
        if (avatar.FindDeep("Root") is not { } root || avatar.FindDeep("LeftToe") is not { } toe || avatar.FindDeep("Head") is not { } head
            || avatar.Object.Get<CapsuleCollider>() is not { } capsule)
            return;
        capsule.Radius = 0.3f;
        capsule.Height = head.Position.Y - root.Position.Y + offest;
        capsule.Center = new Vector3(0, capsule.Height / 2 + (toe.Position.Y - root.Position.Y) / 2 + 0.02f, 0);
    }

    /// An empty or missing second list is contained in everything.
    public static bool ContainsAll<T>(List<T>? listA, List<T>? listB) => listB is not { Count: > 0 } || listA != null && listB.TrueForAll(listA.Contains);

    public static bool ContainsAny<T>(List<T>? listA, List<T>? listB) => listA != null && listB != null && listB.Exists(listA.Contains);

    /// The loading screen has gone, and the player sees the city.
    public static void LoadingEndAction()
    {
        EventManager.SendEvent(EventId.EnterCityScene);
        LoginManager.CheckIsShowFloatAnnouncement().Forget();
        EventManager.SendEvent(EventId.LoadingEnd);
    }

    /// What the server has to say to the player, by the kind that the table gives it.
    public static void ShowClientTip(TipNtf message)
    {
        if (!ConfigLoader.TipMap.TryGetValue(message.CfgId, out var tip))
            return;
        if (tip.tipType == ConfigEnum.TipType.TopBanner)
            MuiUtil.ShowNotification(Fill(tip.text, message.ParamList), true);
        else if (tip.tipType != ConfigEnum.TipType.None && int.TryParse(message.ParamList.FirstOrDefault(), out var id))
            EventManager.SendEvent(tip.tipType == ConfigEnum.TipType.Contact ? EventId.ShowDynamicContactMessage : EventId.ShowDynamicMessageWithId, id);
    }

    public static Transform? GetTransformByNetId(ulong netId) => NetEntityManager.Query(netId).Alive()?.Transform;

    public static T GetOrCreateComponent<T>(SceneObject target) where T : Component, new() => target.GetOrAdd<T>();

    /// Each "{}" takes the next value. What has no value stays as it is.
    static string Fill(string text, IEnumerable<string> values)
    {
        foreach (var value in values)
            if (text.IndexOf("{}", StringComparison.Ordinal) is var at and >= 0)
                text = text[..at] + value + text[(at + 2)..];
        return text;
    }

    static long SumCost(int shopGoodId, int count) => Amount(ConfigLoader.ShopGoodMap[shopGoodId].costId[0]) * count;

    static long Amount(int costId)
    {
        var cost = ConfigLoader.CostMap[costId];
        return cost.costType == ConfigEnum.AnythingFlowType.Money ? cost.coinCount : cost.count;
    }

    static string InWhole(long amount) => (amount / (decimal)Whole).ToString("0.00", CultureInfo.InvariantCulture);
}

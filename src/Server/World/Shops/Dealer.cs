/*
 * Handles three vehicle commands: listing a dealer's products, ordering one and selling one back.
 * Listing and ordering both go through Find, which checks that the player may be served and
 * returns the shop's row. An order names its product by position in that row's product list, so
 * the list's order must match what was sent. Money and vehicles change together inside
 * Ledger.Change; the garages are updated and the client notified only after it returns.
 */
using Veyra.Config;
using Veyra.Protocol;

namespace Veyra.Server.World;

/// <summary>Sells and buys vehicles. A new vehicle is put into the garage that the player chooses.</summary>
sealed class Dealer : Feature
{
    /// <summary>Maximum distance in metres from the dealer's counter.</summary>
    const float Reach = 10;

    public Dealer(GameServer server) : base(server)
    {
        Answer(SceneCmd.VehicleShopGoodsListReq, List);
        Answer(SceneCmd.BuyVehicle, Order);
        Answer(SceneCmd.SellVehicle, Sell);
    }

    Garages Garages => Server.Features.Get<Garages>();

    Ledger Ledger => Server.Features.Get<Ledger>();

    VehicleShopGoodsListRsp List(Citizen citizen, VehicleShopGoodsListReq request)
    {
        var list = new VehicleShopGoodsListRsp();
        foreach (var product in Find(citizen, request.ShopId).brushingPointProduct)
            list.GoodsList.Add(product);
        return list;
    }

    /// <summary>Sells a vehicle to the player. A full garage is reported before a lack of money.</summary>
    void Order(Citizen citizen, BuyVehicleReq request)
    {
        var products = Find(citizen, request.ShopId).brushingPointProduct;
        // The cast turns a negative index into a huge number, so one comparison rejects both ends
        // of the range.
        if ((uint)request.ProductSeqId >= products.Count
            || !Server.Tables.VehicleProduct.TryGetValue(products[request.ProductSeqId], out var product)
            || !Server.Tables.Vehicle.TryGetValue(product.vehicleBase, out var vehicle))
            throw new RefusedException("The dealer doesn't sell this vehicle.", Refusal.NotOffered);
        // Packs each colour as 0xRRGGBB to match ColorsOf: 255, 128, 0 becomes 0xFF8000.
        var wanted = request.ColorList.Select(static color => color.X << 16 | color.Y << 8 | color.Z).ToArray();
        // Evaluated lazily, paint by paint, until one matches. Number and order of colours count,
        // so a two-colour paint isn't matched by one colour or by the two swapped.
        var offered = product.colorList.Select(color => ColorsOf(Server.Tables.VehicleColor[color]));
        if (!offered.Any(colors => colors.SequenceEqual(wanted)))
            throw new RefusedException("The vehicle isn't sold in this colour.", Refusal.NotOffered);
        Ledger.Change(citizen, goods =>
        {
            // Must come before Pay, so that a full garage is what the player hears of first.
            Garages.Add(goods, citizen.Role.Id, vehicle.vehicleType, request.HouseId, wanted);
            goods.Pay([.. product.originalPrice.Select(id => Server.Tables.Cost[id])]);
        });
        Garages.Arrange();
        citizen.Session.Push(SceneCmd.BuyVehicleNotity,
            new BuyVehicleNotify { ShopId = request.ShopId, ProductSeqId = request.ProductSeqId, Succ = true });
        Server.Features.Get<Contacts>().Happened(citizen, ConfigEnum.PhoneBookTriggerEvent.BoughtVehicle, product.id);
    }

    void Sell(Citizen citizen, SellVehicleReq request)
    {
        if (citizen.Goods.FindVehicle(request.VehicleUnique) is not { } own)
            throw new RefusedException("The player doesn't own this vehicle.", Refusal.OthersThing);
        LootRuns.CheckIsHome(citizen);
        if (Garages.IsUsed(own.Number))
            throw new RefusedException("The vehicle is in use.", Refusal.InUse);
        // Worked out from the vehicle's kind and the tables, so the client has no say in the
        // price.
        var price = VehiclePrices.Resale(own.Kind, Server.Tables.VehicleProduct, Server.Tables.Vehicle,
            Server.Tables.Cost);
        Ledger.Change(citizen, goods =>
        {
            // Builds a new list without this vehicle and replaces the whole state, leaving the old
            // list unchanged.
            goods.Now = goods.Now with { Vehicles = goods.Now.Vehicles.RemoveAll(one => one.Number == own.Number) };
            goods.Earn(ConfigEnum.MoneyType.Cash, price);
        });
        Garages.Release(own.Number);
    }

    VehicleShop Find(Citizen citizen, int shop)
    {
        if (!Server.Tables.VehicleShop.TryGetValue(shop, out var row))
            throw new RefusedException("There is no dealer with this number.", Refusal.NotOffered);
        // A shop may have several places; being within Reach of one is enough. A shop without a
        // place is refused here.
        if (citizen.Vitals.IsDead || citizen.Seat != null || citizen.Scene != Universe.City || !Server.Tables.ShopPlaces.Any(place =>
            place.Shop == shop && Vector3.Distance(new Vector3(place.X, place.Y, place.Z), citizen.Role.Place) <= Reach))
            throw new RefusedException("The dealer is too far away.", Refusal.TooFar);
        Server.Features.Get<Runs>().CheckIsFree(citizen);
        return row;
    }

    /// <summary>Returns the one or two colours of a paint, as 0xRRGGBB; none if it is null.</summary>
    internal static IEnumerable<int> ColorsOf(VehicleColor? paint) => (paint?.color.Split(',') ?? [])
        .Select(static color => int.Parse(color.AsSpan(1), System.Globalization.NumberStyles.HexNumber));
}

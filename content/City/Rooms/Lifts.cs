using System.Globalization;
using System.Text;

namespace City.Rooms;

/// Rows of the table ClientTp: who steps into a cabin comes out of the other one of its pair.
public static class Lifts
{
    /// Metres before a cabin's middle where one comes out, and above the ground.
    const float Out = 1.7f, Above = 0.1f;

    public static string Rows(int size)
    {
        var rows = new StringBuilder("id,sceneId,prefabPosition,prefabRotation,tpPosition,tpRotation\n");
        var number = 0;
        foreach (var house in CityPlan.Make(size).Houses.Where(static house => ShopRoom.IsWide(house.Design.Room)))
        {
            var turn = Matrix4x4.CreateRotationY(house.Turn * Angles.ToRadians);
            var below = ShopRoom.PlaceIn(house) + Vector3.Transform(HomeStore.Lift, turn);
            var above = below + new Vector3(0, house.Design.Height, 0);
            var way = Vector3.Transform(new Vector3(0, Above, Out), turn);
            Add(below, above + way);
            Add(above, below + way);

            void Add(Vector3 cabin, Vector3 to) => rows.Append(CultureInfo.InvariantCulture,
                $"{++number},1,{Write(cabin)},0 {house.Turn:0.#} 0,{Write(to)},0 {house.Turn:0.#} 0\n");
        }
        return rows.ToString();
    }

    static string Write(Vector3 place) => string.Create(CultureInfo.InvariantCulture, $"{place.X:0.##} {place.Y:0.##} {place.Z:0.##}");
}

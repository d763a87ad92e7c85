using System.Globalization;
using System.Text;

namespace City.Rooms;

/// <summary>
/// Writes the rows of the table ClientTp. Players who step into the cabin of a lift come out of the other cabin of its pair.
/// </summary>
public static class Lifts
{
    /// <summary>Distance in metres from the middle of a cabin to the place where players come out.</summary>
    const float Out = 1.7f;

    /// <summary>Height in metres above the ground at which players appear after a ride.</summary>
    const float Above = 0.1f;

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

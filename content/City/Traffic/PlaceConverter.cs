/*
 * Reads and writes a Vector3 as a JSON array of exactly three numbers.
 */
using System.Text.Json.Serialization;
using System.Text.Json;

namespace City.Traffic;

/// <summary>Writes positions as [x, y, z], rounded to centimetres.</summary>
sealed class PlaceConverter : JsonConverter<Vector3>
{
    public override Vector3 Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options)
    {
        // Fewer than three numbers throw at the indexing below; further ones are ignored.
        var numbers = JsonSerializer.Deserialize<float[]>(ref reader, options)!;
        return new Vector3(numbers[0], numbers[1], numbers[2]);
    }

    public override void Write(Utf8JsonWriter writer, Vector3 value, JsonSerializerOptions options)
    {
        writer.WriteStartArray();
        // Rounding as decimal keeps binary digits out of the text: 12.3456 becomes 12.35.
        for (var i = 0; i < 3; i++)
            writer.WriteNumberValue(Math.Round((decimal)value[i], 2));
        writer.WriteEndArray();
    }
}

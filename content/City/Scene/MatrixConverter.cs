/*
 * Writes a Matrix4x4 as one flat JSON array of twelve numbers for serializers whose options hold
 * this converter; reading throws.
 */
using System.Text.Json.Serialization;
using System.Text.Json;

namespace City.Scene;

/// <summary>Writes a matrix as its three axes and its position, with three numbers each.</summary>
sealed class MatrixConverter : JsonConverter<Matrix4x4>
{
    public override Matrix4x4 Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        throw new NotSupportedException("Only the game reads matrices.");

    public override void Write(Utf8JsonWriter writer, Matrix4x4 value, JsonSerializerOptions options)
    {
        writer.WriteStartArray();
        // The fourth column is skipped, because it is 0, 0, 0, 1 in matrices built from scale,
        // turn and translation.
        for (var row = 0; row < 4; row++)
            for (var column = 0; column < 3; column++)
                writer.WriteNumberValue(Math.Round((decimal)value[row, column], 4));
        writer.WriteEndArray();
    }
}

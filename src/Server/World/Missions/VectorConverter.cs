/*
 * Converts vectors to and from a bare JSON array in the order X, Y, Z, which Read and Write must
 * share.
 */
using System.Text.Json;
using System.Text.Json.Serialization;

namespace Veyra.Server.World;

/// <summary>Reads and writes a vector as a list of three numbers.</summary>
sealed class VectorConverter : JsonConverter<Vector3>
{
    /// <summary>
    /// The list pattern matches exactly three elements, so null or [1, 2] throws.
    /// </summary>
    public override Vector3 Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
        JsonSerializer.Deserialize<float[]>(ref reader) is [var x, var y, var z] ? new Vector3(x, y, z)
            : throw new JsonException("A position must have three numbers.");

    /// <summary>
    /// The caller's options aren't passed on; under the defaults, NaN or infinity throws.
    /// </summary>
    public override void Write(Utf8JsonWriter writer, Vector3 value, JsonSerializerOptions options) =>
        JsonSerializer.Serialize(writer, new[] { value.X, value.Y, value.Z });
}

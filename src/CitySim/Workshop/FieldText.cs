/*
 * Writes a field as indented JSON and reads it back with the same options. The serializer passes
 * the contract of each type to LeaveOutUsual, which adds checks that drop values equal to those of
 * a newly created object. Reading relies on this: a property missing from the text keeps the value
 * that its constructor gives it. FieldHistory compares these texts to detect changes, so equal
 * fields must give equal text.
 */
using System.Text.Encodings.Web;
using System.Text.Json;
using System.Text.Json.Serialization;
using System.Text.Json.Serialization.Metadata;

namespace CitySim.Workshop;

/// <summary>Converts a field to and from the text of its file. Values that equal the defaults aren't written.</summary>
public static class FieldText
{
    static readonly JsonSerializerOptions format = new()
    {
        WriteIndented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping,
        Converters = { new JsonStringEnumConverter(), new VectorConverter(), new FlatVectorConverter() },
        TypeInfoResolver = new DefaultJsonTypeInfoResolver { Modifiers = { LeaveOutUsual } },
    };

    public static string Write(RoadField field)
    {
        var parts = new Dictionary<string, object> { ["$type"] = nameof(RoadField), [nameof(RoadField.Segments)] = field.Segments };
        if (field.Footpaths.Count > 0)
            parts[nameof(RoadField.Footpaths)] = field.Footpaths;
        if (field.ParkingPresets.Count > 0)
            parts[nameof(RoadField.ParkingPresets)] = field.ParkingPresets;
        return JsonSerializer.Serialize(parts, format);
    }

    /// <summary>
    /// Segments must be present, or GetProperty throws. The other two lists may be missing, because
    /// Write omits them when they are empty.
    /// </summary>
    public static RoadField Read(string text)
    {
        var file = JsonDocument.Parse(text).RootElement;
        return new RoadField
        {
            Segments = file.GetProperty(nameof(RoadField.Segments)).Deserialize<List<RoadSegmentCreator>>(format) ?? [],
            Footpaths = List<Footpath>(nameof(RoadField.Footpaths)),
            ParkingPresets = List<ParkingLineSettings>(nameof(RoadField.ParkingPresets)),
        };

        List<T> List<T>(string name) => file.TryGetProperty(name, out var part) ? part.Deserialize<List<T>>(format) ?? [] : [];
    }

    static void LeaveOutUsual(JsonTypeInfo type)
    {
        // Types from other namespaces keep all their properties.
        if (type.Kind != JsonTypeInfoKind.Object || type.Type.Namespace != typeof(FieldText).Namespace)
            return;
        // Needs a constructor without parameters. The object must stay unchanged, as the checks
        // below read from it later.
        var usual = Activator.CreateInstance(type.Type)!;
        // Runs backwards because RemoveAt shifts the properties behind it.
        for (var i = type.Properties.Count - 1; i >= 0; i--)
        {
            var property = type.Properties[i];
            // A property without a setter couldn't be read back, so it isn't written.
            if (property.Set == null)
            {
                type.Properties.RemoveAt(i);
                continue;
            }
            // Values are compared as JSON, since two lists with the same content aren't equal as
            // objects. Lazy delays this until a value is first written, because the contract is
            // still being built here. A Footpath with Width 1.5, for example, is written without
            // it.
            var same = new Lazy<string>(() => JsonSerializer.Serialize(property.Get!(usual), type.Options));
            property.ShouldSerialize = (_, value) => JsonSerializer.Serialize(value, type.Options) != same.Value;
        }
    }

    sealed class VectorConverter : JsonConverter<Vector3>
    {
        public override Vector3 Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            JsonSerializer.Deserialize<float[]>(ref reader) is { Length: 3 } n
                ? new Vector3(n) : throw new JsonException("A place has three numbers.");

        /// <summary>
        /// The invariant culture ensures a decimal point; with a comma, 1,5 would read as two
        /// numbers. The raw value keeps the place on one line despite the indented format.
        /// </summary>
        public override void Write(Utf8JsonWriter writer, Vector3 value, JsonSerializerOptions options) =>
            writer.WriteRawValue(FormattableString.Invariant($"[{value.X}, {value.Y}, {value.Z}]"));
    }

    sealed class FlatVectorConverter : JsonConverter<Vector2>
    {
        public override Vector2 Read(ref Utf8JsonReader reader, Type type, JsonSerializerOptions options) =>
            JsonSerializer.Deserialize<float[]>(ref reader) is { Length: 2 } n
                ? new Vector2(n) : throw new JsonException("A size has two numbers.");

        /// <summary>
        /// Gives [1.5, 2] on one line, which Read accepts because it has exactly two numbers.
        /// </summary>
        public override void Write(Utf8JsonWriter writer, Vector2 value, JsonSerializerOptions options) =>
            writer.WriteRawValue(FormattableString.Invariant($"[{value.X}, {value.Y}]"));
    }
}

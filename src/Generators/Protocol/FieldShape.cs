namespace Generators.Protocol;

/// <summary>Kind of a message field. The list kinds are in the same order as their element kinds.</summary>
enum FieldShape { Value, Text, Message, Values, Texts, Messages }

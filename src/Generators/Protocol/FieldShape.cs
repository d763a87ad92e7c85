namespace Generators.Protocol;

/// What a message field holds. The lists stand in the same order as what they list.
enum FieldShape { Value, Text, Message, Values, Texts, Messages }

using System.Text.Json.Serialization;
using Veyra.Server.World;

namespace Veyra.Server.Accounts;

/// <summary>JSON serialisers for the records on shelves. Each type that a shelf holds needs a line here.</summary>
[JsonSourceGenerationOptions(Converters = [typeof(VectorConverter)])]
[JsonSerializable(typeof(BeforeRun))]
[JsonSerializable(typeof(BestTimes))]
[JsonSerializable(typeof(Goods))]
[JsonSerializable(typeof(HadGifts))]
[JsonSerializable(typeof(LastSeen))]
[JsonSerializable(typeof(LeftThings))]
[JsonSerializable(typeof(LetterBox))]
[JsonSerializable(typeof(MissionRecord))]
[JsonSerializable(typeof(PoliceRecord))]
[JsonSerializable(typeof(Progress))]
[JsonSerializable(typeof(SkillPoints))]
[JsonSerializable(typeof(Stock))]
[JsonSerializable(typeof(StoredAffairs))]
[JsonSerializable(typeof(StoredTeam))]
[JsonSerializable(typeof(StuntCounts))]
[JsonSerializable(typeof(WaitingThings))]
sealed partial class SavedRecords : JsonSerializerContext;

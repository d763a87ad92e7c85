using System.Text.Json.Serialization;
using Veyra.Server.World;

namespace Veyra.Server.Accounts;

/// <summary>How the records on shelves are written as JSON. Each kind has a line here.</summary>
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
[JsonSerializable(typeof(Stock))]
[JsonSerializable(typeof(StoredAffairs))]
[JsonSerializable(typeof(StoredTeam))]
[JsonSerializable(typeof(StuntCounts))]
[JsonSerializable(typeof(WaitingThings))]
sealed partial class SavedRecords : JsonSerializerContext;

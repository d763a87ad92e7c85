namespace Veyra.Server.World;

/// <summary>Reactions of neighbours to an event.</summary>
enum Reaction { None, Greet, Apologise, ShakeHead, Scold, Laugh, StepBack, PushBack, Fight, Leave, Run, Hide, Cower, LookOn, CallHelp }

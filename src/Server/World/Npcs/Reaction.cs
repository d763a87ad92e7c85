namespace Veyra.Server.World;

/// What somebody does next.
enum Reaction { None, Greet, Apologise, ShakeHead, Scold, Laugh, StepBack, PushBack, Fight, Leave, Run, Hide, LookOn, CallHelp }

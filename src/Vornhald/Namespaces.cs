// Holds the namespaces open until their first types arrive.
namespace Engine.Data { }
namespace Engine.Services { }
namespace Vornhald.Battle.Buffs { }
namespace Vornhald.Battle.Progression { }
namespace Vornhald.Battle.SuperWeapons { }
namespace Vornhald.Battle.Weapons { }
namespace Vornhald.Framework { }
namespace Vornhald.PlayerData { }

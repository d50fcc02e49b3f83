// Holds the namespaces open until their first types arrive.
namespace Engine.Services { }
namespace Vornhald.Framework { }

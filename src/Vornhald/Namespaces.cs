// Holds the namespace open until its first types arrive.
namespace Engine.Services;

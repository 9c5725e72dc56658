using Kelvo.Engine.Scenes;
using Kelvo.Studio.Player;

// The signals that components raise, one class for each list of arguments.
namespace Kelvo.Events;

public sealed class BooleanEvent : Signal<bool>;

public sealed class CriticalErrorEvent : Signal<(string Title, string Message)>;

public sealed class FloatEvent : Signal<float>;

public sealed class SceneObjectEvent : Signal<SceneObject>;

public sealed class IntEvent : Signal<int>;

public sealed class PlayerStateEvent : Signal<PlayerState>;

public sealed class StringEvent : Signal<string>;

public sealed class Vector2Event : Signal<Vector2>;

public sealed class Vector3Event : Signal<Vector3>;

// How a page names things; the program's tests compile this file too.
//
// An alias stands for a class whose own name is taken. Icons and Messages are also namespaces. The component of a markup node
// wins over every using where it lies directly in Kelvo, and inside Kelvo.Main "View" and "Studio" are namespaces of its own.
global using Kelvo.Engine;
global using Kelvo.Engine.Markup;
global using Kelvo.Engine.UI;
global using Kelvo.UI.View;
global using Kelvo.View;
global using Kelvo.View.Colors;
global using Kelvo.View.Icons;
global using static Kelvo.Engine.Markup.AxisLayout;
global using static Kelvo.Engine.Markup.Binding;
global using static Kelvo.UI.Colors;
global using DimensionChangeEventEmitterNode = Kelvo.View.DimensionChangeEventEmitter;
global using FlexibleGridLayoutGroupNode = Kelvo.View.FlexibleGridLayoutGroup;
global using Glyphs = Kelvo.UI.Icons;
global using PointerHoldEventEmitterNode = Kelvo.View.PointerHoldEventEmitter;
global using QualityPreset = Kelvo.Quality;
global using StateStore = Kelvo.Persistency.Persistency;
global using Stored = Kelvo.Persistency.State;
global using Texts = Kelvo.Messages.Messages;
global using TransformGestureNode = Kelvo.Touch.View.TransformGesture;
global using VrmCreatorNode = Kelvo.View.VrmCreator;

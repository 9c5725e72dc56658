/*
 * Turns a lambda such as main => main.Editor!.Color into the array of steps that a binding
 * follows, and reads or writes the member of each step. Parse takes steps from the shared table
 * Known, so equal members give the same step and its compiled accessors are reused. LiveBinding
 * asks IsMemberOf before it reads, because the accessors cast the owner to the declaring class and
 * throw if it is of another.
 */
using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;

namespace Kelvo.Engine.Markup;

/// <summary>One member of a binding's path. Its accessors are compiled once, however many paths lead through it.</summary>
internal sealed class PathStep(MemberInfo member)
{
    private static readonly ConcurrentDictionary<MemberInfo, PathStep> Known = new();
    /// <summary>
    /// An expression tree holds the length of an array as a unary node without a member, so Parse
    /// puts this one in its place.
    /// </summary>
    private static readonly MemberInfo ArrayLength = typeof(Array).GetProperty(nameof(Array.Length))!;
    /// <summary>
    /// A lambda must list the very parameter object that its body uses, so Access and the accessors
    /// have to share these two.
    /// </summary>
    private static readonly ParameterExpression Owner = Expression.Parameter(typeof(object));
    private static readonly ParameterExpression Value = Expression.Parameter(typeof(object));

    private Func<object, object?>? getter;
    private Action<object, object?>? setter;
    private bool? isOptional;

    public string Name => member.Name;

    public Type ValueType => member is PropertyInfo property ? property.PropertyType : ((FieldInfo)member).FieldType;

    /// <summary>A member of a struct cannot be written: the write would go to a copy.</summary>
    public bool CanWrite => !member.DeclaringType!.IsValueType
        && member is PropertyInfo { SetMethod: { IsPublic: true } or { IsAssembly: true } } or FieldInfo { IsInitOnly: false };

    /// <summary>Whether its declaration allows for null.</summary>
    public bool IsOptional => isOptional ??= NullabilityState.NotNull != (member is PropertyInfo property
        ? new NullabilityInfoContext().Create(property).ReadState
        : new NullabilityInfoContext().Create((FieldInfo)member).ReadState);

    private MemberExpression Access => Expression.MakeMemberAccess(Expression.Convert(Owner, member.DeclaringType!), member);

    public static PathStep[] Parse(LambdaExpression path)
    {
        // The tree is met from its end: Color comes first, then Editor, then the parameter, and
        // the stack turns them round to Editor, Color. Casts, such as the boxing to object, add no
        // step, and main => main gives an empty array. A static member has no owner expression and
        // ends in the exception.
        var steps = new Stack<PathStep>();
        for (var node = path.Body; node is not ParameterExpression;)
        {
            (var member, node) = node switch
            {
                MemberExpression { Expression: { } owner } access => (access.Member, owner),
                UnaryExpression { NodeType: ExpressionType.ArrayLength } length => (ArrayLength, length.Operand),
                UnaryExpression { NodeType: ExpressionType.Convert or ExpressionType.TypeAs } cast => (null, cast.Operand),
                _ => throw new ArgumentException($"A path is a chain of properties and fields, unlike {path}.", nameof(path)),
            };
            if (member is not null)
                steps.Push(Known.GetOrAdd(member, static member => new PathStep(member)));
        }

        return [.. steps];
    }

    public bool IsMemberOf(object owner) => member.DeclaringType!.IsInstanceOfType(owner);

    public object? Read(object owner)
    {
        getter ??= Expression.Lambda<Func<object, object?>>(Expression.Convert(Access, typeof(object)), Owner).Compile();
        return getter(owner);
    }

    public void Write(object owner, object? value)
    {
        // The cast only unboxes: a boxed int for a float member throws, as does null for a plain
        // value type. Callers therefore convert to ValueType first.
        setter ??= Expression
            .Lambda<Action<object, object?>>(Expression.Assign(Access, Expression.Convert(Value, ValueType)), Owner, Value)
            .Compile();
        setter(owner, value);
    }
}

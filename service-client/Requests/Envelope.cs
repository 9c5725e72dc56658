namespace KelvoSDK;

/// <summary>Every JSON reply of the API comes in this envelope.</summary>
public struct ApiResponseTemplate<T>
{
    public T data;
    public ApiErrorFormat error;
    public ApiLinksFormat _links;
    public string? rand;
}

/// <summary>A page of a list names the next one, unless it is the last.</summary>
public struct ApiLinksFormat
{
    public ApiLink? next;
}

/// <summary>Stands for a result that nobody reads.</summary>
public struct EmptySerializer;

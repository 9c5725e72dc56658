using System.Globalization;
using System.Text.Json;
using Kelvo.Engine;

namespace KelvoSDK;

/// <summary>
/// Maps keys to values, in the order in which they were added, for any thread. Changes stay in memory until
/// <see cref="Save"/>. A getter throws when the value is not of the kind that it is asked for.
/// </summary>
public static class LocalStorage
{
    private static readonly Lock Gate = new();
    private static readonly HashSet<string> VolatileKeys = [];
    private static OrderedDictionary<string, object?> savedData = [];
    private static string? loadedFrom;

    private static OrderedDictionary<string, object?> SavedData
    {
        get
        {
            if (loadedFrom != PathUtil.LocalStorageFilePath)
                Reload();

            return savedData;
        }
    }

    public static bool HasKey(string key)
    {
        lock (Gate)
            return SavedData.ContainsKey(key);
    }

    public static void SetValue(string key, object? value)
    {
        lock (Gate)
        {
            SavedData[key] = value;
            VolatileKeys.Remove(key);
        }
    }

    /// <summary>Sets a value that is never written to the file.</summary>
    public static void SetVolatilityValue(string key, object? value)
    {
        lock (Gate)
        {
            SavedData[key] = value;
            VolatileKeys.Add(key);
        }
    }

    public static float GetFloat(string key, float defaultValue = 0) => Get(key, defaultValue, ConvertTo<float>);

    public static double GetDouble(string key, double defaultValue = 0) => Get(key, defaultValue, ConvertTo<double>);

    public static int GetInt(string key, int defaultValue = 0) => Get(key, defaultValue, ConvertTo<int>);

    public static long GetLong(string key, long defaultValue = 0) => Get(key, defaultValue, ConvertTo<long>);

    public static bool GetBoolean(string key, bool defaultValue = false) => Get(key, defaultValue, ConvertTo<bool>);

    public static DateTime GetDateTime(string key, DateTime defaultValue = default) =>
        Get(key, defaultValue, ConvertTo<DateTime>);

    public static string GetString(string key, string defaultValue = "") => Get(key, defaultValue, TextOf);

    public static T? GetGenericObject<T>(string key, T? defaultValue = default) => Get(key, defaultValue, RecordOf<T>);

    /// <summary>Gives every value that can be read as a <typeparamref name="T"/>.</summary>
    public static T[] GetGenericObjectArray<T>()
    {
        var records = new List<T>();
        lock (Gate)
        {
            foreach (var value in SavedData.Values)
            {
                try
                {
                    records.Add(RecordOf<T>(value));
                }
                catch (JsonException)
                {
                    // The storage may hold values of any kind side by side.
                }
            }
        }

        return [.. records];
    }

    public static void DeleteKey(string key)
    {
        lock (Gate)
            SavedData.Remove(key);
    }

    public static void Clear()
    {
        lock (Gate)
            SavedData.Clear();
    }

    /// <summary>Reads the file anew. One that is broken is logged and set aside, and the storage starts empty.</summary>
    public static void Reload()
    {
        lock (Gate)
        {
            var json = LocalStorageFile.ReadJson();
            try
            {
                savedData = json.Length == 0 ? [] : ServiceJson.Read<OrderedDictionary<string, object?>>(json);
            }
            catch (JsonException error)
            {
                Log.Exception(error);
                Callback.Run(LocalStorageFile.SetAside);
                savedData = [];
            }

            VolatileKeys.Clear();
            loadedFrom = PathUtil.LocalStorageFilePath;
        }
    }

    public static void Save()
    {
        lock (Gate)
        {
            var lasting = new OrderedDictionary<string, object?>(SavedData.Where(pair => !VolatileKeys.Contains(pair.Key)));
            LocalStorageFile.WriteJson(ServiceJson.Write(lasting));
        }
    }

    private static T Get<T>(string key, T defaultValue, Func<object?, T> read)
    {
        lock (Gate)
            return SavedData.TryGetValue(key, out var value) ? read(value) : defaultValue;
    }

    private static string TextOf(object? value) => Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";

    private static T RecordOf<T>(object? value) => value is T record ? record : ServiceJson.Read<T>(TextOf(value));

    private static T ConvertTo<T>(object? value)
    {
        var plain = value switch
        {
            JsonElement { ValueKind: JsonValueKind.Number } number =>
                number.TryGetInt64(out var whole) ? whole : (object)number.GetDouble(),
            JsonElement other => other.ToString(),
            _ => value,
        };
        return (T)Convert.ChangeType(plain, typeof(T), CultureInfo.InvariantCulture)!;
    }
}

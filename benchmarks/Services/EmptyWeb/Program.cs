// The floor for the services' start: the least ASP.NET Core program that says where it listens, and answers.
var builder = WebApplication.CreateEmptyBuilder(new WebApplicationOptions { ContentRootPath = AppContext.BaseDirectory });
builder.WebHost.UseKestrelCore().UseUrls("http://127.0.0.1:0");
var web = builder.Build();
web.Run(context => context.Response.WriteAsync("Hello"));
await web.StartAsync();
await File.WriteAllTextAsync(args[0] + ".new", web.Urls.Single());
File.Move(args[0] + ".new", args[0]);
await web.WaitForShutdownAsync();
